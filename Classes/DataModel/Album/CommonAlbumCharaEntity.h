#pragma once
#include "DataModel/DAO/Columns.h"

// A costume in the album. Any one of several stories unlocks it.
struct CommonAlbumCharaEntity {
    NO_TABLE
    COLUMN(int, id)
    COLUMN(int, clothes)
    COLUMN(int, chara_id)
    // The kind of the stories. "G": of a town, "GS": a special story of a town, "C": of a character, "E": of an event,
    // "CA": of the casino, "L": a limited story, "CO": of a collaboration. Empty: unlocked from the start.
    COLUMN(std::string, unlock_story_type)
    COLUMN(std::string, unlock_story_id)  // "3,7": story 3 or 7; "12-3": the third story of town 12
};
