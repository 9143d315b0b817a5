#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Unlock conditions that also depend on the characters' trip levels and love.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
