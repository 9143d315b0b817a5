#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// The reward for a range of ranks in an event's ranking.
struct EventRankRewardEntity : CommonItemEntity {
    TABLE("event_rank_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(std::string, image_path)
    COLUMN(int, start)
    COLUMN(int, end)  // the last rank that gets the reward
    COLUMNS_OF(CommonItemEntity)
};
