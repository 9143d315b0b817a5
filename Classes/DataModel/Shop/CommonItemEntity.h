#pragma once
#include "DataModel/DAO/Columns.h"
#include "DataModel/Shop/GoodsCode.h"

// A reward of any kind.
struct CommonItemEntity {
    NO_TABLE
    COLUMN(std::string, item_type)  // a GoodsCode, such as "M" for money
    COLUMN(int, param)              // an amount or, for room items and clothes, an id

    bool isRoomItemOrClothes() const {
        return item_type == GoodsCode::furniture || item_type == GoodsCode::wallpaper ||
               item_type == GoodsCode::poster || item_type == GoodsCode::clothes;
    }
};
