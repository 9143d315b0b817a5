#pragma once
#include "DataModel/DAO/Columns.h"

// A costume in the album. The player unlocks it by seeing one of the stories that the last two columns name.
struct CommonAlbumCharaEntity {
    NO_TABLE
    COLUMN(int, id)
    COLUMN(int, clothes)
    COLUMN(int, chara_id)
    // "G": stories of a town, "GS": special ones of a town, "C": of a character, "E": of an event, "CA": of the casino,
    // "L": limited ones, "CO": of a collaboration. Empty: unlocked from the start.
    COLUMN(std::string, unlock_story_type)
    COLUMN(std::string, unlock_story_id)  // "3,7": story 3 or 7; "12-3": the third story of town 12
};
