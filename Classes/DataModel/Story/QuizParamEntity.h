#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct QuizParamEntity {
    TABLE("quiz_param")
    COLUMN(int, id)
    COLUMN(std::string, high_earnings)  // tickets, money and coins for a hard question, "3,500,1"
    COLUMN(std::string, middle_earnings)
    COLUMN(std::string, low_earnings)
    COLUMN(float, time_limit)  // in seconds
};
