#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the player has read the LimitedStoryEntity with this id.
struct PlayerLimitedStoryEntity {
    TABLE("player_limited_story")
    COLUMN(int, id)
};
