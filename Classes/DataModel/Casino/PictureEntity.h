#pragma once
#include "DataModel/DAO/Columns.h"

// A picture on the reels of the slot machine, and what three of them win. Row 1 is for the jackpot, three sixes. Rows 2
// to 7 are for the six characters.
struct PictureEntity {
    TABLE("picture")
    COLUMN(int, id)
    COLUMN(std::string, anim_name)
    COLUMN(std::string, reel_anim_name)
    COLUMN(int, medal_count)
    COLUMN(int, coin_amount)
    COLUMN(float, drop_interval)
    COLUMN(int, coin_particle_amount)
};
