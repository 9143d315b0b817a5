#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct CasinoCostEntity : CommonUnlockEntity {
    TABLE("casino_cost")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(int, cost)  // in tickets
    COLUMN(int, fill)  // the number of games for this price
    COLUMNS_OF(CommonUnlockEntity)
};
