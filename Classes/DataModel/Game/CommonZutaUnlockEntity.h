#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The conditions under which a row of master data is available to the player: those of CommonUnlockEntity, and the
// lowest trip level and love that each character must have.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
