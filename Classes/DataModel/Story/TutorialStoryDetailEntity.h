#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct TutorialStoryDetailEntity : CommonStoryEntity {
    TABLE("tutorial_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
