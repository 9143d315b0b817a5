#pragma once
#include "DataModel/DAO/Columns.h"

// A picture on the slot machine's reels, and what three of them win. Row 1 is the jackpot, three sixes; rows 2 to 7 are
// the six characters.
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
