#pragma once
#include "DataModel/DAO/Columns.h"

struct TripExpEntity {
    TABLE("trip_exp")
    COLUMN(int, id)
    COLUMN(int, level)
    COLUMN(int, exp)
};
