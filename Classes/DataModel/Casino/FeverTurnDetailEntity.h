#pragma once
#include "DataModel/DAO/Columns.h"

// A range of games that a fever can last, and the chance of that range.
struct FeverTurnDetailEntity {
    TABLE("fever_turn_detail")
    COLUMN(int, id)
    COLUMN(int, fever_turn_id)
    COLUMN(int, turn_lower)   // the fever lasts at least this many games
    COLUMN(int, turn_higher)  // the fever lasts fewer games than this
    COLUMN(float, prob)       // how likely the range is, compared with the others
};
