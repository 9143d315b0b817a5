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

    // Moves a traveller, but never in among the resting ones; the others close up. Returns her new place.
    int move(int from, int to);
    void pause(int place);  // moves her to the end
    int wake(int place);    // makes her the last active one; returns that place

private:
    void shift(int from, int to);
    std::vector<Member> _members;
};
