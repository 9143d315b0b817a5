#pragma once
#include "DataModel/DAO/Columns.h"

// A town that the player has reached, and how many of its stories are unlocked. A town's stories are only told if all
// six characters travel.
struct PlayerGoalStoryEntity {
    TABLE("player_goal_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, destination_id, "1")
    COLUMN(int, curr_phase, "1")     // the number of the town's story that was told last
    COLUMN(int, reached_phase, "1")  // the highest number that was unlocked
    COLUMN(int, max_phase, "1")
};
