#pragma once
#include "DataModel/DAO/Columns.h"

struct EventStoryEntity {
    TABLE("event_story")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, story_id)
    COLUMN(std::string, title)
    COLUMN(std::string, bgm)
};
