#pragma once
#include "DataModel/DAO/Columns.h"

// A story that can be read once its character has reached a certain trip level.
struct CharaStoryEntity {
    TABLE("chara_story")
    COLUMN(int, id)
    COLUMN(std::string, title)
};
