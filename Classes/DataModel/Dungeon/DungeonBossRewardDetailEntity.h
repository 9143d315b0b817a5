#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// An item of a reward for a win against a boss. All items with the same reward_detail_id are one reward. The player
// gets one reward of the group reward_group_id, chosen at random.
struct DungeonBossRewardDetailEntity : CommonItemEntity {
    TABLE("dungeon_boss_reward_detail")
    COLUMN(int, id)
    COLUMN(int, reward_group_id)
    COLUMN(int, reward_detail_id)
    COLUMN(double, prob)
    COLUMNS_OF(CommonItemEntity)
};
