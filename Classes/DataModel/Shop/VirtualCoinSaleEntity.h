#pragma once
#include "DataModel/Shop/VirtualCoinEntity.h"

struct VirtualCoinSaleEntity : VirtualCoinEntity {
    TABLE("virtual_coin_sale")
    COLUMNS_OF(VirtualCoinEntity)
    COLUMN(int, compare_price)  // the usual price, also shown
    COLUMN(int, purchase_count_limit)
    // Under a new number, the player's purchases are counted from 0 again.
    COLUMN(int, sale_term_version)
    COLUMN(bool, is_open)
};
