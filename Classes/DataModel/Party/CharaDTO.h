#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/PlayerCharaEntity.h"
#include <algorithm>

// One of the six characters, and how much experience the next trip level takes.
struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;

    // Adds love up to the limit, and returns how much was added.
    int addLove(int amount, int limit) {
        const int before = love_rate;
        const int maxRate = std::max(limit, before);  // new master data may have lowered the limit
        love_rate = std::min(before + amount, maxRate);
        return love_rate - before;
    }
};
