#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct CharaStoryDetailEntity : CommonStoryEntity {
    TABLE("chara_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
