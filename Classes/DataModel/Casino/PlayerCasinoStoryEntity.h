#pragma once
#include "DataModel/DAO/Columns.h"

// A casino story that the player has earned.
struct PlayerCasinoStoryEntity {
    TABLE("player_casino_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id)
};
