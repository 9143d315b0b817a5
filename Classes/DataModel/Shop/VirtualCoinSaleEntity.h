#pragma once
#include "DataModel/Shop/VirtualCoinEntity.h"

// A pack of coins that the store sells at a special price. The player can buy it only a limited number of times.
struct VirtualCoinSaleEntity : VirtualCoinEntity {
    TABLE("virtual_coin_sale")
    COLUMNS_OF(VirtualCoinEntity)
    COLUMN(int, compare_price)  // the usual price, which the shop shows, too
    COLUMN(int, purchase_count_limit)
    // The number of the sale: under a new one, the player's purchases are counted from 0 again.
    COLUMN(int, sale_term_version)
    COLUMN(bool, is_open)
};
