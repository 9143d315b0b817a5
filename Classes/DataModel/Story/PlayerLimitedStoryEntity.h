#pragma once
#include "DataModel/DAO/Columns.h"

// A limited story that has been played, by its id.
struct PlayerLimitedStoryEntity {
    TABLE("player_limited_story")
    COLUMN(int, id)
};
