#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// What a row of master data needs to be available: the conditions of CommonUnlockEntity, and the lowest trip level and
// love that each character must have.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
