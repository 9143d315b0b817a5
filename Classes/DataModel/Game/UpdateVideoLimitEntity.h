#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A temporary limit: how many reward videos a day the player can watch while its schedule is open.
struct UpdateVideoLimitEntity : CommonUnlockEntity {
    TABLE("update_video_limit")
    COLUMN(int, id)
    COLUMN(int, video_limit_count)
    COLUMNS_OF(CommonUnlockEntity)
};
