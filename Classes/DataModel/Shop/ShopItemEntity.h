#pragma once
#include "DataModel/DAO/Columns.h"

struct ShopItemEntity {
    TABLE("shop_item")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, description)
};
