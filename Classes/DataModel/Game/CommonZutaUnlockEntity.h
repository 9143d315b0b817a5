#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Rows that a character's progress opens as well.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
