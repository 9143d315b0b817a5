#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// An amount of an item, and its price in coins.
struct ShopItemDetailEntity : CommonUnlockEntity {
    TABLE("shop_item_detail")
    COLUMN(int, id)
    COLUMN(int, shop_item_id)
    COLUMN(bool, is_discount)
    COLUMN(int, amount)
    COLUMN(int, cost)
    COLUMNS_OF(CommonUnlockEntity)
};
