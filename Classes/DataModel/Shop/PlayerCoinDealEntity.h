#pragma once
#include "DataModel/DAO/Columns.h"

// The one change of the player's coins that was requested from the server and is not settled yet.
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
    COLUMN(int, paid_before)
    COLUMN(int, free_before)
};
