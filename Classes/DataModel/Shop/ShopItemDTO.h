#pragma once
#include "DataModel/Shop/ShopItemDetailEntity.h"
#include "DataModel/Shop/ShopItemEntity.h"

struct ShopItemDTO : ShopItemEntity {
    ShopItemDetailEntity detail;
    std::string_view code;  // a GoodsCode
    std::int64_t ownedCount = 0;
};
