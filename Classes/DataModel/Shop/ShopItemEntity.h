#pragma once
#include "DataModel/DAO/Columns.h"

// An item of the item shop.
struct ShopItemEntity {
    TABLE("shop_item")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, description)
};
