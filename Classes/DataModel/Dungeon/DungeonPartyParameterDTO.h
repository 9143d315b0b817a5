#pragma once
#include <cstdint>

// What clothes add to the party's strength.
struct DungeonBonusParameter {
    double atkBonusPer = 0;  // 0.1 is 10 %
    std::int64_t hpBonus = 0;
};

// A dungeon party's strength. Its experience is the number of collected event items.
struct DungeonPartyParameterDTO : DungeonBonusParameter {
    int level = 0;
    int totalExpToNextLevel = 0;    // 0 on the highest level
    int anotherExpToNextLevel = 0;  // how much of totalExpToNextLevel the party has already
    std::int64_t atkBase = 0;
    std::int64_t maxHpBase = 0;
};
