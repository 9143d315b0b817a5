#pragma once
#include "DataModel/DAO/Columns.h"

// A present from a character to the player.
struct PresentEntity {
    TABLE("present")
    COLUMN(int, id)
    COLUMN(int, love_rate)  // how fond of the player the character must be to give this present
    COLUMN(int, chara_id)
    COLUMN(std::string, name)
    COLUMN(std::string, description)
    COLUMN(std::string, image)
    COLUMN(std::string, comment)
    COLUMN(std::string, voice_path)

    const std::string& file() const { return image; }
};
