#pragma once
#include "DataModel/DAO/Columns.h"

// A pack of coins as it was when the player ordered it. The player may pay days later, or never.
struct PlayerCoinOfferEntity {
    TABLE("player_coin_offer")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(int, coins)
    COLUMN(int, price)
    COLUMN(std::int64_t, asked_at)
};
