#pragma once
#include "DataModel/DAO/Columns.h"

// The rewards and the time limit of the quizzes. The table has one row.
struct QuizParamEntity {
    TABLE("quiz_param")
    COLUMN(int, id)
    COLUMN(std::string, high_earnings)    // tickets, money and coins for a hard question, such as "3,500,1"
    COLUMN(std::string, middle_earnings)  // tickets, money and coins for a question of middle difficulty
    COLUMN(std::string, low_earnings)     // tickets, money and coins for an easy question
    COLUMN(float, time_limit)             // how many seconds the player has for the answer
};
