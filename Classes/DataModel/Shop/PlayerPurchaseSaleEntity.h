#pragma once
#include "DataModel/DAO/Columns.h"

// The player's purchases of a pack of coins in a sale.
struct PlayerPurchaseSaleEntity {
    TABLE("player_purchase_sale")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, item_type)
    COLUMN(int, purchase_count)
    COLUMN(int, sale_term_version)  // the sale to which the count belongs
};
