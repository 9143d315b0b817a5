#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a casino story.
struct CasinoStoryDetailEntity : CommonStoryEntity {
    TABLE("casino_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
