#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Changes how many reward videos a day the player can watch, for the period in CommonUnlockEntity's columns.
struct UpdateVideoLimitEntity : CommonUnlockEntity {
    TABLE("update_video_limit")
    COLUMN(int, id)
    COLUMN(int, video_limit_count)
    COLUMNS_OF(CommonUnlockEntity)
};
