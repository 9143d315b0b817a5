#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/PlayerCharaEntity.h"
#include <algorithm>

// One of the six characters, with the experience that the next trip level takes.
struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;

    // Returns by how much her love has grown: it stops at `most`.
    int addLove(int amount, int most) {
        const int before = love_rate;
        love_rate = std::min(before + amount, std::max(most, before));  // new master data may have lowered the limit
        return love_rate - before;
    }
};
