#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct PersonalAnnounceEntity : CommonUnlockEntity {
    TABLE("personal_announce")
    COLUMN(int, id)
    COLUMN(std::string, sid)  // the id by which the support team knows the player
    COLUMN(std::string, description)
    COLUMNS_OF(CommonUnlockEntity)
};
