#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Also needs a trip level and love of each character.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
