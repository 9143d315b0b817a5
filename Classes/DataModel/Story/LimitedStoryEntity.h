#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A story that the player can see only while its schedule is open, and only once.
struct LimitedStoryEntity : CommonUnlockEntity {
    TABLE("limited_story")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
