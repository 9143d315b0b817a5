#pragma once
#include "DataModel/DAO/Columns.h"

// The group of rewards that a boss leaves on some floors.
struct DungeonBossRewardEntity {
    TABLE("dungeon_boss_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, boss_type)  // as in DungeonMapEntity
    COLUMN(int, floor_start)
    COLUMN(int, floor_end)
    COLUMN(int, reward_gorup_id)
};
