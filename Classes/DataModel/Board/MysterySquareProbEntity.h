#pragma once
#include "DataModel/DAO/Columns.h"

// The chance of a mystery square's effect, on each kind of board.
struct MysterySquareProbEntity {
    TABLE("mystery_square_prob")
    COLUMN(int, id)
    COLUMN(int, square_type)          // needs this character, 1 to 6, as the party's leader; 0: any leader
    COLUMN(std::string, effect_type)  // such as MysterySquareEntity::money
    COLUMN(float, prob_normal)
    COLUMN(float, prob_event)
    COLUMN(float, prob_dungeon)
};
