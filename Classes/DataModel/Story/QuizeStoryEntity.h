#pragma once
#include "DataModel/DAO/Columns.h"

// A quiz, and who asks it where.
struct QuizeStoryEntity {
    TABLE("quize_story")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, area_id)     // 0: anywhere
    COLUMN(int, difficulty)  // 0 to 2
};
