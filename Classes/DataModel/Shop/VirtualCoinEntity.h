#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A pack of coins in the store.
struct VirtualCoinEntity : CommonUnlockEntity {
    TABLE("virtual_coin")
    COLUMN(int, id)
    COLUMN(int, type)  // 1 to 9: see PurchaseService
    COLUMN(int, amount)
    COLUMN(int, bonus)
    COLUMN(int, price)
    COLUMN(std::string, product_id)
    COLUMN(int, item_order)
    COLUMNS_OF(CommonUnlockEntity)

    int getCoins() const { return amount + bonus; }
};
