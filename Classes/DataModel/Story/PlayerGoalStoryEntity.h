#pragma once
#include "DataModel/DAO/Columns.h"

// A town that the player has reached. Its stories are only told if all six characters travel.
struct PlayerGoalStoryEntity {
    TABLE("player_goal_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, destination_id, "1")
    COLUMN(int, curr_phase, "1")     // the last story that was told
    COLUMN(int, reached_phase, "1")  // the highest that was unlocked
    COLUMN(int, max_phase, "1")
};
