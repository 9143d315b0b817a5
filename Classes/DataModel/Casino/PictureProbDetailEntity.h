#pragma once
#include "DataModel/DAO/Columns.h"

// The weights of the slot machine's results. PictureProbEntity says when they apply.
struct PictureProbDetailEntity {
    TABLE("picture_prob_detail")
    COLUMN(int, id)
    COLUMN(int, picture_prob_id)
    COLUMN(float, hit_666)
    COLUMN(float, hit_1)
    COLUMN(float, hit_2)
    COLUMN(float, hit_3)
    COLUMN(float, hit_4)
    COLUMN(float, hit_5)
    COLUMN(float, hit_6)
    COLUMN(float, nope_all)
    COLUMN(float, nope_part)
    COLUMN(float, skull_1)
    COLUMN(float, skull_2)
    COLUMN(float, skull_all)
    COLUMN(float, event)  // the weight of three event pictures; ignored while no event has a picture on the reels
};
