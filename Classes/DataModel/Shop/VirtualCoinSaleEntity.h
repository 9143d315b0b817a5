#pragma once
#include "DataModel/Shop/VirtualCoinEntity.h"

// A pack of coins that the store sells at a special price. The player can buy it only a limited number of times.
struct VirtualCoinSaleEntity : VirtualCoinEntity {
    TABLE("virtual_coin_sale")
    COLUMNS_OF(VirtualCoinEntity)
    COLUMN(int, compare_price)  // the usual price, which the shop shows, too
    COLUMN(int, purchase_count_limit)
    COLUMN(int, sale_term_version)  // each sale has a new number, and the player can then buy the pack again
    COLUMN(bool, is_open)
};
