#pragma once
#include "DataModel/DAO/Columns.h"

// How often a coin offer was bought while its sale lasts.
struct PlayerPurchaseSaleEntity {
    TABLE("player_purchase_sale")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, item_type)
    COLUMN(int, purchase_count)
    COLUMN(int, sale_term_version)  // the sale that the count belongs to
};
