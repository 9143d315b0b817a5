#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct LimitedStoryDetailEntity : CommonStoryEntity {
    TABLE("limited_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
