#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a LimitedStoryEntity: a story that the player can see only for a limited time.
struct LimitedStoryDetailEntity : CommonStoryEntity {
    TABLE("limited_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
