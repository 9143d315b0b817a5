#pragma once
#include "DataModel/DAO/Columns.h"

// The store's receipt for a pack of coins that the player has paid for. It is kept until the server has accepted it and
// added the coins. If it got lost, the player would have paid for nothing.
struct PlayerPurchaseReceiptEntity {
    TABLE("player_purchase_receipt")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(std::string, transaction_id)
    COLUMN(int, total_amount)  // how many coins the player was offered; 0: as many as the master data says
    COLUMN(int, price)
    COLUMN(std::string, receipt)
    COLUMN(std::string, signature)
    COLUMN(std::int64_t, created_at)

    // Whether it has the number of coins and the price that the player was offered.
    bool hasOffer() const { return total_amount > 0; }
};
