#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Replaces a town's usual story if certain characters travel together.
struct GoalSpecialStoryEntity : CommonUnlockEntity {
    TABLE("goal_special_story")
    COLUMN(int, id)
    COLUMN(int, destination_id)
    COLUMN(std::string, chara_combination)  // "1,1,0,1,1,1": all characters travel, except the third
    COLUMN(std::string, title)
    COLUMNS_OF(CommonUnlockEntity)
};
