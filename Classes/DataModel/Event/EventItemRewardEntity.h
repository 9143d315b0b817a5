#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

struct EventItemRewardEntity : CommonItemEntity {
    TABLE("event_item_reward")
    COLUMN(int, id)
    COLUMN(int, event_id)
    // True: the game leaves out the reward, as it cannot repeat rewards.
    COLUMN(bool, need_loop)
    COLUMN(std::string, image_path)
    COLUMN(std::string, episode_name)
    COLUMN(std::int64_t, reward_score)  // in event items
    COLUMNS_OF(CommonItemEntity)
};
