#pragma once
#include "DataModel/DAO/Columns.h"

// A requested change of the player's coins. Exists until the game knows whether the server has made it: see
// CoinService.
struct PlayerCoinDealEntity {
    enum Kind { Purchase, Sale, Gifts };

    TABLE("player_coin_deal")
    COLUMN(int, id)
    COLUMN(int, kind)
    COLUMN(int, item_code)
    COLUMN(int, amount)
    COLUMN(std::string, details)  // a GachaDraw::serialize(), or the ids of gifts, "3,7"
    COLUMN(int, paid_change)      // below 0: the player pays
    COLUMN(int, free_change)      // below 0: the player pays
    COLUMN(int, paid_before)      // the last known number of coins
    COLUMN(int, free_before)      // the last known number of coins
    COLUMN(std::int64_t, asked_at)
};
