#pragma once
#include "DataModel/DAO/Columns.h"

// A change of the player's coins that was requested from the server, and of which nobody knows yet whether it was
// carried out.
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
    COLUMN(int, paid_before)  // what the server last counted without it
    COLUMN(int, free_before)
    COLUMN(std::int64_t, asked_at)
};
