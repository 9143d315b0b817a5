#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/PlayerCharaEntity.h"
#include <algorithm>

struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;

    // Returns the part that was added.
    int addLove(int amount, int limit) {
        const int before = love_rate;
        const int maxRate = std::max(limit, before);  // new master data may have a lower limit
        love_rate = std::min(before + amount, maxRate);
        return love_rate - before;
    }
};
