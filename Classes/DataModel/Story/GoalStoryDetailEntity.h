#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a story that is told when the party reaches a town.
struct GoalStoryDetailEntity : CommonStoryEntity {
    TABLE("goal_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
