#pragma once
#include "DataModel/DAO/Columns.h"

struct MysterySquareEntity {
    TABLE("mystery_square")
    COLUMN(int, id)
    COLUMN(int, square_type)  // only for a party led by this character, 1 to 6; 0: for any party
    COLUMN(std::string, effect_type)
    COLUMN(std::string, text)
    COLUMN(int, param_1)
    COLUMN(std::string, image_path)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)

    static constexpr const char* walk = "A";        // up to param_1 squares further
    static constexpr const char* money = "M";       // param_1 yen
    static constexpr const char* warp = "W";        // another square of the board
    static constexpr const char* otherArea = "WA";  // a random bonus area; only in dungeons
    static constexpr const char* stop = "S";
    static constexpr const char* chance = "D";  // a random direction at this junction

    const std::string& file() const { return image_path; }
};
