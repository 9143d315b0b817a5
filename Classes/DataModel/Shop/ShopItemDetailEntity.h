#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// An offer of a shop item: how many for how much.
struct ShopItemDetailEntity : CommonUnlockEntity {
    TABLE("shop_item_detail")
    COLUMN(int, id)
    COLUMN(int, shop_item_id)
    COLUMN(bool, is_discount)
    COLUMN(int, amount)
    COLUMN(int, cost)
    COLUMNS_OF(CommonUnlockEntity)
};
