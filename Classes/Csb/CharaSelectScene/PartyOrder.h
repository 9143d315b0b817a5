#pragma once
#include "DataModel/Party/CharaType.h"
#include <vector>

// The order of the travellers in the party. Resting travellers come after the active ones, and at least one is always
// active. An index is a traveller's position in this order: the leader has 0.
class PartyOrder {
public:
    struct Member {
        CharaType chara;
        bool isActive;
    };
    explicit PartyOrder(std::vector<Member> members);  // puts the resting travellers behind the active ones

    int size() const { return static_cast<int>(_members.size()); }
    CharaType charaAt(int index) const { return _members[index].chara; }
    int indexOf(CharaType chara) const;  // returns the traveller's position; the leader has 0
    bool isActive(int index) const { return _members[index].isActive; }
    int activeCount() const;  // returns how many travellers do not rest

    int move(int from, int to);  // moves an active traveller, but never behind a resting one; returns the new index
    void sendToRest(int index);  // makes a traveller rest, and moves the traveller to the end
    int endRest(int index);      // makes a resting traveller the last active one; returns the new index

private:
    void shift(int from, int to);  // moves one traveller; the travellers in between close the gap
    std::vector<Member> _members;
};
