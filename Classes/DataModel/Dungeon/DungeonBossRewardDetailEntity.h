#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// An item of a reward. Those with the same reward_detail_id are one reward. After a win, the player gets a random
// reward of the group reward_group_id.
struct DungeonBossRewardDetailEntity : CommonItemEntity {
    TABLE("dungeon_boss_reward_detail")
    COLUMN(int, id)
    COLUMN(int, reward_group_id)
    COLUMN(int, reward_detail_id)
    COLUMN(double, prob)
    COLUMNS_OF(CommonItemEntity)
};
