#pragma once
#include "DataModel/DAO/Columns.h"

// How much experience a character needs for a trip level.
struct TripExpEntity {
    TABLE("trip_exp")
    COLUMN(int, id)
    COLUMN(int, level)
    COLUMN(int, exp)
};
