#pragma once
#include "DataModel/DAO/Columns.h"

// An unlocked story.
struct PlayerCasinoStoryEntity {
    TABLE("player_casino_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id)
};
