#pragma once
#include "DataModel/DAO/Columns.h"

// A possible length of a fever, as a range of games.
struct FeverTurnDetailEntity {
    TABLE("fever_turn_detail")
    COLUMN(int, id)
    COLUMN(int, fever_turn_id)
    COLUMN(int, turn_lower)
    COLUMN(int, turn_higher)  // the fever lasts fewer games than this
    COLUMN(float, prob)       // compared with the other ranges
};
