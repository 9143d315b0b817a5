#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// An item of a boss's reward. Items with the same reward_detail_id are won together. A win draws one such reward from
// the group.
struct DungeonBossRewardDetailEntity : CommonItemEntity {
    TABLE("dungeon_boss_reward_detail")
    COLUMN(int, id)
    COLUMN(int, reward_group_id)
    COLUMN(int, reward_detail_id)
    COLUMN(double, prob)
    COLUMNS_OF(CommonItemEntity)
};
