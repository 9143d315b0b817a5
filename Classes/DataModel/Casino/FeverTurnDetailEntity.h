#pragma once
#include "DataModel/DAO/Columns.h"

// One possible length of a fever, as a range of games, and how likely this length is.
struct FeverTurnDetailEntity {
    TABLE("fever_turn_detail")
    COLUMN(int, id)
    COLUMN(int, fever_turn_id)
    COLUMN(int, turn_lower)   // the fever lasts at least this many games
    COLUMN(int, turn_higher)  // the fever lasts fewer games than this
    COLUMN(float, prob)       // how likely the range is, compared with the others
};
