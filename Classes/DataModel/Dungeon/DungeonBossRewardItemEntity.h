#pragma once
#include "DataModel/DAO/Columns.h"

// How many event items a win against a boss brings on a range of floors, before boss_reward_factor_m or _l is applied.
struct DungeonBossRewardItemEntity {
    TABLE("dungeon_boss_reward_item")
    COLUMN(int, id)
    COLUMN(int, target_floor_start)
    COLUMN(int, target_floor_end)
    COLUMN(int, item_count)
};
