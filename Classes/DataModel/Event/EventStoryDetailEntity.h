#pragma once
#include "DataModel/Story/CommonStoryEntity.h"

// A line of an event's story.
struct EventStoryDetailEntity : CommonStoryEntity {
    TABLE("event_story_detail")
    COLUMN(int, id)
    COLUMNS_OF(CommonStoryEntity)
};
