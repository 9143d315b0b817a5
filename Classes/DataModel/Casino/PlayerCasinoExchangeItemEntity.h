#pragma once
#include "DataModel/DAO/Columns.h"

// How often an item of the medal exchange is still to be had.
struct PlayerCasinoExchangeItemEntity {
    TABLE("player_casino_exchange_item")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, casino_exchange_item_id)
    COLUMN(int, available_count_left)
    COLUMN(bool, has_expired)
};
