#pragma once
#include "DataModel/DAO/Columns.h"

// A special goal story that has been played.
struct PlayerGoalSpecialStoryEntity {
    TABLE("player_goal_special_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id, "1")
};
