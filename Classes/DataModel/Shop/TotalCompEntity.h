#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Every player gets this gift once, to make up for a fault of the game.
struct TotalCompEntity : CommonUnlockEntity {
    TABLE("total_comp")
    COLUMN(int, id)
    COLUMN(int, item_id)  // a Goods::number
    COLUMN(int, amount)
    COLUMN(std::string, message)
    COLUMNS_OF(CommonUnlockEntity)
};
