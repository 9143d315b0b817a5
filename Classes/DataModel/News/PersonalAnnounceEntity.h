#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// An announcement to one player.
struct PersonalAnnounceEntity : CommonUnlockEntity {
    TABLE("personal_announce")
    COLUMN(int, id)
    COLUMN(std::string, sid)  // the player's server id
    COLUMN(std::string, description)
    COLUMNS_OF(CommonUnlockEntity)
};
