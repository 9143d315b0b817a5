#pragma once
#include "DataModel/DAO/Columns.h"

// An effect that a mystery square can have.
struct MysterySquareEntity {
    TABLE("mystery_square")
    COLUMN(int, id)
    COLUMN(int, square_type)
    COLUMN(std::string, effect_type)
    COLUMN(std::string, text)
    COLUMN(int, param_1)
    COLUMN(std::string, image_path)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
