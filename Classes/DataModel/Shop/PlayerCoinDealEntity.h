#pragma once
#include "DataModel/DAO/Columns.h"

// A change of the player's coins that the game has requested. The row exists as long as the game does not know whether
// the server has made the change. See CoinService.
struct PlayerCoinDealEntity {
    enum Kind { Purchase, Sale, Gifts };

    TABLE("player_coin_deal")
    COLUMN(int, id)
    COLUMN(int, kind)
    COLUMN(int, item_code)
    COLUMN(int, amount)
    COLUMN(std::string, details)    // the drawn items (GachaDraw::serialize()), or the ids of gifts, "3,7"
    COLUMN(int, paid_change)        // how many paid coins the player gets; below 0: how many the player pays
    COLUMN(int, free_change)        // how many free coins the player gets; below 0: how many the player pays
    COLUMN(int, paid_before)        // the last known count of paid coins before the deal
    COLUMN(int, free_before)        // the last known count of free coins before the deal
    COLUMN(std::int64_t, asked_at)  // when the game has sent the request
};
