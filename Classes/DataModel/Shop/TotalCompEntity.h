#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A gift that every player gets once, to make up for a fault of the game.
struct TotalCompEntity : CommonUnlockEntity {
    TABLE("total_comp")
    COLUMN(int, id)
    COLUMN(int, item_id)  // the server's number for the goods: see Goods::number
    COLUMN(int, amount)
    COLUMN(std::string, message)
    COLUMNS_OF(CommonUnlockEntity)
};
