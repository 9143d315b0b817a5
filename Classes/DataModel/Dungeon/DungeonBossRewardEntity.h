#pragma once
#include "DataModel/DAO/Columns.h"

// Which group of rewards belongs to a boss on these floors. Who wins gets one reward of the group, drawn by the odds in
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
