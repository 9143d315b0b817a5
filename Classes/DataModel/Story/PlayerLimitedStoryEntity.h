#pragma once
#include "DataModel/DAO/Columns.h"

// A limited story, which is only available for some time, that the player has read. `id` is that of the
// LimitedStoryEntity.
struct PlayerLimitedStoryEntity {
    TABLE("player_limited_story")
    COLUMN(int, id)
};
