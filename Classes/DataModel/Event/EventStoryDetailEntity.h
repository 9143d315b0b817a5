#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

struct EventStoryDetailEntity : CommonStoryEntity {
    TABLE("event_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
