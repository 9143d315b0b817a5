#pragma once
#include "DataModel/DAO/Columns.h"

// A story that plays at the goal of a destination.
struct GoalStoryEntity {
    TABLE("goal_story")
    COLUMN(int, id)
    COLUMN(int, destination_id)
    COLUMN(int, phase)
    COLUMN(std::string, title)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
