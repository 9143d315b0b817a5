#pragma once
#include "DataModel/DAO/Columns.h"

struct QuizeStoryEntity {
    TABLE("quize_story")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, area_id)     // 0: all areas
    COLUMN(int, difficulty)  // 0: easy, 1: middle, 2: hard
};
