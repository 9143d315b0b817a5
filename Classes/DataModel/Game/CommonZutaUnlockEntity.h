#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Tells when a row of master data is available to the player. This also depends on the characters' trip levels, and on
// their love for the player.
struct CommonZutaUnlockEntity : CommonUnlockEntity {
    NO_TABLE
    COLUMNS_OF(CommonUnlockEntity)
    COLUMN(std::string, unlock_trip_level)
    COLUMN(std::string, unlock_love_rate)
};
