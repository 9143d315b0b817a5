#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The number of reward videos a day, while its schedule is open.
struct UpdateVideoLimitEntity : CommonUnlockEntity {
    TABLE("update_video_limit")
    COLUMN(int, id)
    COLUMN(int, video_limit_count)
    COLUMNS_OF(CommonUnlockEntity)
};
