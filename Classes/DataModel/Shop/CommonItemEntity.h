#pragma once
#include "DataModel/DAO/Columns.h"

// An item of any kind: its code, and the id or number that goes with it.
struct CommonItemEntity {
    NO_TABLE
    COLUMN(std::string, item_type)
    COLUMN(int, param)

    // A thing for a room or clothes: `param` names it, and does not count.
    bool isThing() const { return item_type == "F" || item_type == "B" || item_type == "P" || item_type == "C"; }
};
