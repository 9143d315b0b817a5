#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The price of a game in the casino.
struct CasinoCostEntity : CommonUnlockEntity {
    TABLE("casino_cost")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, cost)  // in tickets
    COLUMN(int, fill)  // how many games the player gets for this price
    COLUMNS_OF(CommonUnlockEntity)
};
