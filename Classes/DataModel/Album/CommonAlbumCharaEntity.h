#pragma once
#include "DataModel/DAO/Columns.h"

// Clothes in the album, and the story that unlocks them.
struct CommonAlbumCharaEntity {
    NO_TABLE
    COLUMN(int, id)
    COLUMN(int, clothes)
    COLUMN(int, chara_id)
    // "G": the story of a town, "GS": the special one of a town, "C": of a character, "E": of an event, "CA": of the
    // casino, "L": a limited story, "CO": of a collaboration. Empty: unlocked from the start.
    COLUMN(std::string, unlock_story_type)
    COLUMN(std::string, unlock_story_id)
};
