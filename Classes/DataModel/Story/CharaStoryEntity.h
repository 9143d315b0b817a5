#pragma once
#include "DataModel/DAO/Columns.h"

// A character's own story.
struct CharaStoryEntity {
    TABLE("chara_story")
    COLUMN(int, id)
    COLUMN(std::string, title)
};
