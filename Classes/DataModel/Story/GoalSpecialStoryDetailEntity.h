#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a special story, which replaces the usual story of a town if certain characters travel together.
struct GoalSpecialStoryDetailEntity : CommonStoryEntity {
    TABLE("goal_special_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
