#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct CollaboStoryDetailEntity : CommonStoryEntity {
    TABLE("collabo_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
