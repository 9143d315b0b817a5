#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct PersonalAnnounceEntity : CommonUnlockEntity {
    TABLE("personal_announce")
    COLUMN(int, id)
    COLUMN(std::string, sid)  // the player's id for the support team
    COLUMN(std::string, description)
    COLUMNS_OF(CommonUnlockEntity)
};
