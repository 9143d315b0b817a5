#pragma once
#include "DataModel/DAO/Columns.h"

// The experience that a trip level takes.
struct TripExpEntity {
    TABLE("trip_exp")
    COLUMN(int, id)
    COLUMN(int, level)
    COLUMN(int, exp)
};
