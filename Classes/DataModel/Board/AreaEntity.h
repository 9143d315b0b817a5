#pragma once
#include "DataModel/DAO/Columns.h"

// An area of the land: its board, and the areas from which the next destination is drawn.
struct AreaEntity {
    TABLE("area")
    COLUMN(int, id)
    COLUMN(std::string, name)
    COLUMN(std::string, lottery_target)  // the areas of the next destination: their ids, such as "3,4"
    COLUMN(std::string, tmx_path)
    COLUMN(std::string, tmx_path_v2)
    COLUMN(std::string, signboard_path)
    COLUMN(int, bg_effect_group)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
