#pragma once
#include "DataModel/DAO/Columns.h"

// The rewards and the time limit of the quizzes: row 1.
struct QuizParamEntity {
    TABLE("quiz_param")
    COLUMN(int, id)
    COLUMN(std::string, high_earnings)  // three numbers, separated by ",", as the next two
    COLUMN(std::string, middle_earnings)
    COLUMN(std::string, low_earnings)
    COLUMN(float, time_limit)
};
