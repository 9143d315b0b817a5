#pragma once
#include "DataModel/DAO/Columns.h"

// An item of any kind: its code, and the id or number that goes with it.
struct CommonItemEntity {
    NO_TABLE
    COLUMN(std::string, item_type)
    COLUMN(int, param)
};
