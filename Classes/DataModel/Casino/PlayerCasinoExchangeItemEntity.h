#pragma once
#include "DataModel/DAO/Columns.h"

// What the player has bought at the medal exchange, and can still buy.
struct PlayerCasinoExchangeItemEntity {
    TABLE("player_casino_exchange_item")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, casino_exchange_item_id)
    COLUMN(int, available_count_left)
    COLUMN(bool, has_expired)           // none left to buy
    COLUMN(int, exchanged_count, "-1")  // -1: unknown, from an older version
};
