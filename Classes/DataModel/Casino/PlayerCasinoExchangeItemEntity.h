#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerCasinoExchangeItemEntity {
    TABLE("player_casino_exchange_item")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, casino_exchange_item_id)
    COLUMN(int, available_count_left)
    COLUMN(bool, has_expired)           // none left to buy
    COLUMN(int, exchanged_count, "-1")  // -1: unknown, from an older version
};
