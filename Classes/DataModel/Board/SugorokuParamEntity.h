#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct SugorokuParamEntity {
    TABLE("sugoroku_param")
    COLUMN(int, id)
    COLUMN(std::int64_t, dice_recovery_interval)  // in seconds, for one die
    COLUMN(int, dice_earn_max_count)              // with so many dice, squares bring no more
    COLUMN(int, dice_max_count)                   // with so many dice, time brings no more
    COLUMN(int, gold_dice_recovery_count)
    COLUMN(int, silver_dice_recovery_count)  // how many dice one silver die restores
    COLUMN(std::string, gold_recovery_comment)
    COLUMN(std::string, silver_recovery_comment)
    COLUMN(std::string, dice_lack_comment)
    COLUMN(int, trip_exp_factor)  // for each step on the board
    COLUMN(int, lucky_square_factor)
    COLUMN(std::string, max_level_text)
};
