#pragma once
#include "DataModel/DAO/Columns.h"

// A paid receipt that the server has not accepted yet. Losing one loses what the player paid for.
struct PlayerPurchaseReceiptEntity {
    TABLE("player_purchase_receipt")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(std::string, transaction_id)
    COLUMN(int, total_amount)  // the coins that were offered; 0: those that the pack has in the master data
    COLUMN(int, price)
    COLUMN(std::string, receipt)
    COLUMN(std::string, signature)
    COLUMN(std::int64_t, created_at)
};
