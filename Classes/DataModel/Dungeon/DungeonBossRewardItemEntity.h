#pragma once
#include "DataModel/DAO/Columns.h"

// How many event items the party gets for beating a boss on these floors. This number is multiplied by
// boss_reward_factor_m for a medium boss, and by boss_reward_factor_l for a large boss.
struct DungeonBossRewardItemEntity {
    TABLE("dungeon_boss_reward_item")
    COLUMN(int, id)
    COLUMN(int, target_floor_start)
    COLUMN(int, target_floor_end)
    COLUMN(int, item_count)
};
