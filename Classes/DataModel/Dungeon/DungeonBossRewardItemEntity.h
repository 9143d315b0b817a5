#pragma once
#include "DataModel/DAO/Columns.h"

// The event items for a win on these floors. For a medium boss, boss_reward_factor_m multiplies them, for a large one
// boss_reward_factor_l.
struct DungeonBossRewardItemEntity {
    TABLE("dungeon_boss_reward_item")
    COLUMN(int, id)
    COLUMN(int, target_floor_start)
    COLUMN(int, target_floor_end)
    COLUMN(int, item_count)
};
