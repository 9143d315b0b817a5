#pragma once
#include "DataModel/DAO/Columns.h"

// A destination that the player has reached, and how many of its stories are unlocked. It tells them only to all six.
struct PlayerGoalStoryEntity {
    TABLE("player_goal_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, destination_id, "1")
    COLUMN(int, curr_phase, "1")     // the story that played last
    COLUMN(int, reached_phase, "1")  // all are unlocked when this is max_phase
    COLUMN(int, max_phase, "1")
};
