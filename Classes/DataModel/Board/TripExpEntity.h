#pragma once
#include "DataModel/DAO/Columns.h"

// The experience for a trip level.
struct TripExpEntity {
    TABLE("trip_exp")
    COLUMN(int, id)
    COLUMN(int, level)
    COLUMN(int, exp)
};
