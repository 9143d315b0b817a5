#pragma once
#include "DataModel/DAO/Columns.h"

// A range of games that a fever can last, and the chance of that range.
struct FeverTurnDetailEntity {
    TABLE("fever_turn_detail")
    COLUMN(int, id)
    COLUMN(int, fever_turn_id)
    COLUMN(int, turn_lower)
    COLUMN(int, turn_higher)
    COLUMN(float, prob)
};
