#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of the tutorial's story.
struct TutorialStoryDetailEntity : CommonStoryEntity {
    TABLE("tutorial_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
