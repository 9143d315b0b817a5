#pragma once
#include "DataModel/DAO/Columns.h"

// The rewards for a win, by event, boss and floor. The player gets one of the group: see DungeonBossRewardDetailEntity.
struct DungeonBossRewardEntity {
    TABLE("dungeon_boss_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, boss_type)  // "L": a large boss; "M": a medium one
    COLUMN(int, floor_start)
    COLUMN(int, floor_end)
    COLUMN(int, reward_gorup_id)
};
