#pragma once
#include "DataModel/DAO/Columns.h"

// Exists when the player has read the story with this id.
struct PlayerLimitedStoryEntity {
    TABLE("player_limited_story")
    COLUMN(int, id)
};
