#pragma once
#include "DataModel/DAO/Columns.h"

// A story of the casino that the player has unlocked.
struct PlayerCasinoStoryEntity {
    TABLE("player_casino_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id)
};
