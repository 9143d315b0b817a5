#pragma once
#include "DataModel/DAO/Columns.h"

// The rules of the board in numbers. The table has one row.
struct SugorokuParamEntity {
    TABLE("sugoroku_param")
    COLUMN(int, id)
    COLUMN(std::int64_t, dice_recovery_interval)  // in seconds, for one die
    COLUMN(int, dice_earn_max_count)              // from this many dice on, squares bring no more
    COLUMN(int, dice_max_count)                   // from this many dice on, time brings no more
    COLUMN(int, gold_dice_recovery_count)
    COLUMN(int, silver_dice_recovery_count)  // how many dice one silver die brings
    COLUMN(std::string, gold_recovery_comment)
    COLUMN(std::string, silver_recovery_comment)
    COLUMN(std::string, dice_lack_comment)
    COLUMN(int, trip_exp_factor)  // experience for each step
    COLUMN(int, lucky_square_factor)
    COLUMN(std::string, max_level_text)
};
