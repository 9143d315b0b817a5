#pragma once
#include "DataModel/DAO/Columns.h"

// A special story of a town that the player has seen.
struct PlayerGoalSpecialStoryEntity {
    TABLE("player_goal_special_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id, "1")
};
