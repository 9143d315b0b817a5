#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a LimitedStoryEntity.
struct LimitedStoryDetailEntity : CommonStoryEntity {
    TABLE("limited_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
