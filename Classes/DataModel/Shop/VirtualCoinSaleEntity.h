#pragma once
#include "DataModel/Shop/VirtualCoinEntity.h"

// A pack of coins at a special price.
struct VirtualCoinSaleEntity : VirtualCoinEntity {
    TABLE("virtual_coin_sale")
    COLUMNS_OF(VirtualCoinEntity)
    COLUMN(int, compare_price)
    COLUMN(int, purchase_count_limit)
    COLUMN(int, sale_term_version)  // a new version is a new sale, in which the player can buy again
    COLUMN(bool, is_open)
};
