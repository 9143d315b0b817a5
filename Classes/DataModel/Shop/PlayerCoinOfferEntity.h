#pragma once
#include "DataModel/DAO/Columns.h"

// What a pack of coins held when the player asked the store for it. She may pay days later, or never.
struct PlayerCoinOfferEntity {
    TABLE("player_coin_offer")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(int, coins)
    COLUMN(int, price)
    COLUMN(std::int64_t, asked_at)
};
