#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct GoalStoryDetailEntity : CommonStoryEntity {
    TABLE("goal_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
