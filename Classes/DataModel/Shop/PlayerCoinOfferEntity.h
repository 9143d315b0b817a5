#pragma once
#include "DataModel/DAO/Columns.h"

// How many coins a pack had, and what it cost, when the player ordered it in the store. The player may pay days later,
// or never.
struct PlayerCoinOfferEntity {
    TABLE("player_coin_offer")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, product_id)
    COLUMN(int, coins)
    COLUMN(int, price)
    COLUMN(std::int64_t, asked_at)
};
