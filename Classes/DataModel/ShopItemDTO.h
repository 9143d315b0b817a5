#pragma once
#include "DataModel/ShopItemDetailEntity.h"
#include "DataModel/ShopItemEntity.h"

// An offer of the item shop, and how many of the item the player holds.
struct ShopItemDTO : ShopItemEntity {
    ShopItemDetailEntity detail;
    std::int64_t ownedCount = 0;
};
