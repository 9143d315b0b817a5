#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

struct EventRankRewardEntity : CommonItemEntity {
    TABLE("event_rank_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, image_path)
    COLUMN(int, start)
    COLUMN(int, end)  // the last rank with this reward
    COLUMNS_OF(CommonItemEntity)
};
