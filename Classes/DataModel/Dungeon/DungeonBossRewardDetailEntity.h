#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// An item of a group of rewards.
struct DungeonBossRewardDetailEntity : CommonItemEntity {
    TABLE("dungeon_boss_reward_detail")
    COLUMN(int, id)
    COLUMN(int, reward_group_id)
    COLUMN(int, reward_detail_id)
    COLUMN(double, prob)
    COLUMNS_OF(CommonItemEntity)
};
