#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the player has seen the limited story with this id.
struct PlayerLimitedStoryEntity {
    TABLE("player_limited_story")
    COLUMN(int, id)
};
