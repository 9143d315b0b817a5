#pragma once
#include "DataModel/DAO/Columns.h"

// Told when a trip ends in the town `destination_id`.
struct GoalStoryEntity {
    TABLE("goal_story")
    COLUMN(int, id)
    COLUMN(int, destination_id)
    COLUMN(int, phase)  // the order of a town's stories, one for each visit
    COLUMN(std::string, title)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
