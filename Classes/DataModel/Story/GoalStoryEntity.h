#pragma once
#include "DataModel/DAO/Columns.h"

// A story that is told when the party reaches a town as the goal of its trip.
struct GoalStoryEntity {
    TABLE("goal_story")
    COLUMN(int, id)
    COLUMN(int, destination_id)
    COLUMN(int, phase)  // the stories of a town are told in this order, one for each visit
    COLUMN(std::string, title)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
