#pragma once
#include "DataModel/DAO/Columns.h"

// The group of rewards for a win against a boss, by event, boss and floor. The player gets one reward of the group: see
// DungeonBossRewardDetailEntity.
struct DungeonBossRewardEntity {
    TABLE("dungeon_boss_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, boss_type)  // "L": a large boss; "M": a medium one
    COLUMN(int, floor_start)
    COLUMN(int, floor_end)
    COLUMN(int, reward_gorup_id)
};
