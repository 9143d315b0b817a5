#pragma once
#include "DataModel/Shop/ShopItemDetailEntity.h"
#include "DataModel/Shop/ShopItemEntity.h"

struct ShopItemDTO : ShopItemEntity {
    ShopItemDetailEntity detail;
    std::string_view code;  // what the offer sells, such as GoodsCode::money
    std::int64_t ownedCount = 0;
};
