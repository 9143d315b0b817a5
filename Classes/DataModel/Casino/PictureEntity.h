#pragma once
#include "DataModel/DAO/Columns.h"

// A picture on the reels of the slot machine, and what three of it pay. Row 1 is for the jackpot, 666;
// rows 2 to 7 are the pictures 1 to 6.
struct PictureEntity {
    TABLE("picture")
    COLUMN(int, id)
    COLUMN(std::string, anim_name)
    COLUMN(std::string, reel_anim_name)
    COLUMN(int, medal_count)  // for three in a row
    COLUMN(int, coin_amount)
    COLUMN(float, drop_interval)
    COLUMN(int, coin_particle_amount)
};
