#pragma once
#include "DataModel/DAO/Columns.h"

// A town that the player has reached, and how many of its stories are unlocked. They are shown only if all six
// characters travel.
struct PlayerGoalStoryEntity {
    TABLE("player_goal_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, destination_id, "1")
    COLUMN(int, curr_phase, "1")     // the last story that was shown
    COLUMN(int, reached_phase, "1")  // all are unlocked when this is max_phase
    COLUMN(int, max_phase, "1")
};
