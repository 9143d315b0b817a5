#pragma once
#include "DataModel/DAO/Columns.h"

// A story that the player can read again.
struct PlayerEventStoryEntity {
    TABLE("player_event_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id)
    COLUMN(int, event_id)
};
