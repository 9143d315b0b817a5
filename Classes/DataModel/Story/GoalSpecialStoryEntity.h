#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A story that plays at a goal when the right characters travel together.
struct GoalSpecialStoryEntity : CommonUnlockEntity {
    TABLE("goal_special_story")
    COLUMN(int, id)
    COLUMN(int, destination_id)
    COLUMN(std::string, chara_combination)  // who of the six travels: "1,1,0,1,1,1"
    COLUMN(std::string, title)
    COLUMNS_OF(CommonUnlockEntity)
};
