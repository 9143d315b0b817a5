#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// What a place in the ranking brings.
struct EventRankRewardEntity : CommonItemEntity {
    TABLE("event_rank_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, image_path)
    COLUMN(int, start)  // from this place
    COLUMN(int, end)    // to this
    COLUMNS_OF(CommonItemEntity)
};
