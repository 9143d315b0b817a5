#pragma once
#include "DataModel/DAO/Columns.h"

// A quiz, the character who asks it, and the area in which it is asked.
struct QuizeStoryEntity {
    TABLE("quize_story")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, area_id)     // the area in which the quiz is asked; 0: all areas
    COLUMN(int, difficulty)  // 0: easy, 1: middle, 2: hard
};
