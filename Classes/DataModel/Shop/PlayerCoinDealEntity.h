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
    COLUMN(std::string, details)  // of a draw: GachaDraw::serialize(); of gifts: their ids, comma-separated
    COLUMN(int, paid_change)
    COLUMN(int, free_change)
    COLUMN(int, paid_before)  // the last known count of paid coins, without this change
    COLUMN(int, free_before)
    COLUMN(std::int64_t, asked_at)
};
