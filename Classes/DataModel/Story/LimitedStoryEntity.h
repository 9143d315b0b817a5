#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A story that is told once, and only while its schedule is open.
struct LimitedStoryEntity : CommonUnlockEntity {
    TABLE("limited_story")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
