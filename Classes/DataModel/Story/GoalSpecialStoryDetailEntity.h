#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct GoalSpecialStoryDetailEntity : CommonStoryEntity {
    TABLE("goal_special_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
