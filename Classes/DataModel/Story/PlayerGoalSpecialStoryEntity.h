#pragma once
#include "DataModel/DAO/Columns.h"

// A story that the player has unlocked by arriving in a town with a certain party.
struct PlayerGoalSpecialStoryEntity {
    TABLE("player_goal_special_story")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, story_id, "1")
};
