#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A compensation that every player receives once.
struct TotalCompEntity : CommonUnlockEntity {
    TABLE("total_comp")
    COLUMN(int, id)
    COLUMN(int, item_id)
    COLUMN(int, amount)
    COLUMN(std::string, message)
    COLUMNS_OF(CommonUnlockEntity)
};
