#pragma once
#include "DataModel/DAO/Columns.h"

// The rewards and the time limit of the quizzes. The table has one row.
struct QuizParamEntity {
    TABLE("quiz_param")
    COLUMN(int, id)
    COLUMN(std::string, high_earnings)  // three comma-separated numbers; likewise the next two
    COLUMN(std::string, middle_earnings)
    COLUMN(std::string, low_earnings)
    COLUMN(float, time_limit)
};
