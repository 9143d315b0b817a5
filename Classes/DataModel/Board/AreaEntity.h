#pragma once
#include "DataModel/DAO/Columns.h"

// An area of the country has a board of its own.
struct AreaEntity {
    TABLE("area")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, lottery_target)  // areas for the next trip from here, such as "3,4"
    COLUMN(std::string, tmx_path)
    COLUMN(std::string, tmx_path_v2)
    COLUMN(std::string, signboard_path)
    COLUMN(int, bg_effect_group)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
