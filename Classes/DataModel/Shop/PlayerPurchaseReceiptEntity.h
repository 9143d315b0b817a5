#pragma once
#include "DataModel/DAO/Columns.h"

// The store's receipt for a paid pack of coins, kept until the server has accepted it and added the coins. Without it,
// the player would have paid for nothing.
struct PlayerPurchaseReceiptEntity {
    TABLE("player_purchase_receipt")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(std::string, transaction_id)
    COLUMN(int, total_amount)  // as offered to the player; 0: as in the master data
    COLUMN(int, price)
    COLUMN(std::string, receipt)
    COLUMN(std::string, signature)
    COLUMN(std::int64_t, created_at)

    // Whether the row has the coins and price that the player was offered.
    bool hasOffer() const { return total_amount > 0; }
};
