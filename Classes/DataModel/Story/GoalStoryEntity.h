#pragma once
#include "DataModel/DAO/Columns.h"

// A story that is told when the party reaches a town as the goal of its trip.
struct GoalStoryEntity {
    TABLE("goal_story")
    COLUMN(int, id)
    COLUMN(int, destination_id)
    COLUMN(int, phase)  // the order of a town's stories, one for each visit
    COLUMN(std::string, title)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
