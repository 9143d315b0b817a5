#pragma once
#include "DataModel/DAO/Columns.h"

// The event items for a win on these floors. They are multiplied by a factor for the kind of boss, from
// DungeonParamEntity.
struct DungeonBossRewardItemEntity {
    TABLE("dungeon_boss_reward_item")
    COLUMN(int, id)
    COLUMN(int, target_floor_start)
    COLUMN(int, target_floor_end)
    COLUMN(int, item_count)
};
