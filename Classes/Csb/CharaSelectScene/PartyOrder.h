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
    int placeOf(CharaType chara) const;  // from 0, the leader's place
    bool isActive(int place) const { return _members[place].isActive; }
    int activeCount() const;  // how many travellers do not rest

    // Moves an active traveller to `to`, or as near as possible: never behind a resting traveller. Returns the new
    // place.
    int move(int from, int to);  // returns the new place
    void pause(int place);       // sends a traveller to rest, and so to the end of the order
    int wake(int place);         // ends a traveller's rest; returns the new place, behind the other active travellers

private:
    void shift(int from, int to);  // moves one traveller; those in between move up by one place
    std::vector<Member> _members;
};
