#pragma once
#include "DataModel/Party/CharaDTO.h"
#include <vector>

// Who travels in which place of the party. Those who rest stand behind those who come along; one always comes.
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

    // The others close up. Nobody moves in among those who rest. Answers the new place.
    int move(int from, int to);
    void pause(int place);  // goes to the end
    int wake(int place);    // comes last of those who travel

private:
    void shift(int from, int to);
    std::vector<Member> _members;
};
