#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// The reward for collecting a number of event items.
struct EventItemRewardEntity : CommonItemEntity {
    TABLE("event_item_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // True: the reward should repeat. The game does not support this, and leaves out the whole reward.
    COLUMN(bool, need_loop)
    COLUMN(std::string, image_path)
    COLUMN(std::string, episode_name)
    COLUMN(std::int64_t, reward_score)  // in event items
    COLUMNS_OF(CommonItemEntity)
};
