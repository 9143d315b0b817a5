#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a collaboration's story.
struct CollaboStoryDetailEntity : CommonStoryEntity {
    TABLE("collabo_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
