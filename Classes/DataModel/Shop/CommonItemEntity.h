#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Shop/GoodsCode.h"

// An item of any kind: its code, and the id or number that goes with it.
struct CommonItemEntity {
    NO_TABLE
    COLUMN(std::string, item_type)  // a GoodsCode
    COLUMN(int, param)

    // Whether this is a room item or clothes, for which `param` is an id and not a count.
    bool isThing() const {
        return item_type == GoodsCode::furniture || item_type == GoodsCode::wallpaper ||
               item_type == GoodsCode::poster || item_type == GoodsCode::clothes;
    }
};
