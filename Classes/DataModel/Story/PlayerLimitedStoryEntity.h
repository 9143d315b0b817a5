#pragma once
#include "DataModel/DAO/Columns.h"

// Notes that the player has seen the limited story with this id.
struct PlayerLimitedStoryEntity {
    TABLE("player_limited_story")
    COLUMN(int, id)
};
