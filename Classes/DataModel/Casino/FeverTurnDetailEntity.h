#pragma once
#include "DataModel/DAO/Columns.h"

// A possible length of a fever, in games.
struct FeverTurnDetailEntity {
    TABLE("fever_turn_detail")
    COLUMN(int, id)
    COLUMN(int, fever_turn_id)
    COLUMN(int, turn_lower)
    COLUMN(int, turn_higher)  // the fever is shorter than this
    COLUMN(float, prob)       // a weight, compared with the other ranges
};
