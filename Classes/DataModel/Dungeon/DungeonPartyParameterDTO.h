#pragma once
#include <cstdint>

// What clothes add to the strength of a dungeon party.
struct DungeonBonusParameter {
    double atkBonusPer = 0;  // 0.1 is 10 %
    std::int64_t hpBonus = 0;
};

// The strength of a dungeon party. It depends on the party's experience: the number of event items that it has
// collected.
struct DungeonPartyParameterDTO : DungeonBonusParameter {
    int level = 0;
    int totalExpToNextLevel = 0;    // 0 on the highest level
    int anotherExpToNextLevel = 0;  // how much of this experience the party has already
    std::int64_t atkBase = 0;
    std::int64_t maxHpBase = 0;
};
