#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// What a game of the casino costs.
struct CasinoCostEntity : CommonUnlockEntity {
    TABLE("casino_cost")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, cost)
    COLUMN(int, fill)
    COLUMNS_OF(CommonUnlockEntity)
};
