#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of a character's story.
struct CharaStoryDetailEntity : CommonStoryEntity {
    TABLE("chara_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
