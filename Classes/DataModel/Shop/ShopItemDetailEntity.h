#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct ShopItemDetailEntity : CommonUnlockEntity {
    TABLE("shop_item_detail")
    COLUMN(int, id)
    COLUMN(int, shop_item_id)
    COLUMN(bool, is_discount)
    COLUMN(int, amount)
    COLUMN(int, cost)  // in coins
    COLUMNS_OF(CommonUnlockEntity)
};
