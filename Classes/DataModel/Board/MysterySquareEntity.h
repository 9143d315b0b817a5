#pragma once
#include "DataModel/DAO/Columns.h"

// An effect that a mystery square can have.
struct MysterySquareEntity {
    TABLE("mystery_square")
    COLUMN(int, id)
    COLUMN(int, square_type)
    COLUMN(std::string, effect_type)  // one of those below
    COLUMN(std::string, text)
    COLUMN(int, param_1)
    COLUMN(std::string, image_path)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)

    static constexpr const char* walk = "A";        // up to param_1 squares further
    static constexpr const char* money = "M";       // the party gets param_1 yen
    static constexpr const char* warp = "W";        // it is taken elsewhere on the board
    static constexpr const char* otherArea = "WA";  // or to another area of a dungeon
    static constexpr const char* stop = "S";        // the walk ends here
    static constexpr const char* chance = "D";      // which chooses the way at a junction

    const std::string& file() const { return image_path; }
};
