#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A row that is only available when each character has reached a certain trip level and love.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
