#pragma once
#include "DataModel/DAO/Columns.h"

// An item of any kind: its code, and the id or number that goes with it.
struct CommonItemEntity {
    NO_TABLE
    COLUMN(std::string, item_type)  // a code of Goods.cpp, such as "F" for furniture
    COLUMN(int, param)

    // Whether this is a room item or clothes, for which `param` is an id and not a count.
    bool isThing() const { return item_type == "F" || item_type == "B" || item_type == "P" || item_type == "C"; }
};
