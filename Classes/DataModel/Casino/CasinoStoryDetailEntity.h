#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct CasinoStoryDetailEntity : CommonStoryEntity {
    TABLE("casino_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
