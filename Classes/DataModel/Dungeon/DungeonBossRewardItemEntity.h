#pragma once
#include "DataModel/DAO/Columns.h"

// How many rewards a boss leaves on some floors.
struct DungeonBossRewardItemEntity {
    TABLE("dungeon_boss_reward_item")
    COLUMN(int, id)
    COLUMN(int, target_floor_start)
    COLUMN(int, target_floor_end)
    COLUMN(int, item_count)
};
