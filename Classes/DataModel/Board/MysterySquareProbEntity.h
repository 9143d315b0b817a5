#pragma once
#include "DataModel/DAO/Columns.h"

struct MysterySquareProbEntity {
    TABLE("mystery_square_prob")
    COLUMN(int, id)
    COLUMN(int, square_type)          // only for a party led by this character, 1 to 6; 0: for any party
    COLUMN(std::string, effect_type)  // such as MysterySquareEntity::money
    COLUMN(float, prob_normal)
    COLUMN(float, prob_event)
    COLUMN(float, prob_dungeon)
};
