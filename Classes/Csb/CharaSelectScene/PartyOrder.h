#pragma once
#include "DataModel/Party/CharaType.h"
#include <vector>

// Resting characters come after the active ones, of whom there is always at least one. The leader has the index 0.
class PartyOrder {
public:
    struct Member {
        CharaType chara;
        bool isActive;
    };
    explicit PartyOrder(std::vector<Member> members);  // puts the resting characters behind the active ones

    int size() const { return static_cast<int>(_members.size()); }
    CharaType charaAt(int index) const { return _members[index].chara; }
    int indexOf(CharaType chara) const;
    bool isActive(int index) const { return _members[index].isActive; }
    int activeCount() const;

    int move(int from, int to);  // moves only active characters, and never behind a resting one; returns the new index
    void sendToRest(int index);  // does nothing if no other character is active
    int endRest(int index);      // moves the character behind the other active ones; returns the new index

private:
    void shift(int from, int to);  // moves one member; those in between close the gap
    std::vector<Member> _members;
};
