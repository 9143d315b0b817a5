#pragma once
#include "DataModel/Party/CharaType.h"
#include <vector>

// The order of the travellers in the party. Resting travellers come after the active ones, and at least one is always
// active.
class PartyOrder {
public:
    struct Member {
        CharaType chara;
        bool isActive;
    };
    explicit PartyOrder(std::vector<Member> members);

    int size() const { return static_cast<int>(_members.size()); }
    CharaType at(int place) const { return _members[place].chara; }
    int placeOf(CharaType chara) const;
    bool isActive(int place) const { return _members[place].isActive; }
    int activeCount() const;

    // Moves an active traveller, and returns the new place. That is never behind a resting traveller.
    int move(int from, int to);
    void pause(int place);  // moves the traveller to the end
    int wake(int place);    // moves the traveller behind the other active ones; returns the new place

private:
    void shift(int from, int to);  // the travellers in between move up
    std::vector<Member> _members;
};
