#pragma once
#include "DataModel/DAO/Columns.h"

// How many event items a win against a boss on these floors brings. boss_reward_factor_m multiplies them for a medium
// boss, boss_reward_factor_l for a large one.
struct DungeonBossRewardItemEntity {
    TABLE("dungeon_boss_reward_item")
    COLUMN(int, id)
    COLUMN(int, target_floor_start)
    COLUMN(int, target_floor_end)
    COLUMN(int, item_count)
};
