#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Told once, and only while its schedule is open.
struct LimitedStoryEntity : CommonUnlockEntity {
    TABLE("limited_story")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
