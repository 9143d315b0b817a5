#pragma once
#include "DataModel/DAO/Columns.h"

// An effect that a mystery square can have.
struct MysterySquareEntity {
    TABLE("mystery_square")
    COLUMN(int, id)
    COLUMN(int, square_type)
    // "A": the party walks up to param_1 squares further. "M": it gets param_1 yen. "W" takes it elsewhere on the
    // board, "WA" to another area. "S" stops it, and "D" lets chance choose its way at a junction.
    COLUMN(std::string, effect_type)
    COLUMN(std::string, text)
    COLUMN(int, param_1)
    COLUMN(std::string, image_path)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)

    const std::string& file() const { return image_path; }
};
