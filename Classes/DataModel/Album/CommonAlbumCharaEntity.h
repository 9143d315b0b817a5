#pragma once
#include "DataModel/DAO/Columns.h"

// Clothes in the album, and the story that unlocks them.
struct CommonAlbumCharaEntity {
    NO_TABLE
    COLUMN(int, id)
    COLUMN(int, clothes)
    COLUMN(int, chara_id)
    // "G": a town's, "GS": the special one of a town, "C": a character's, "E": an event's, "CA": the casino's, "L": a
    // limited one, "CO": a collaboration's. Empty: worn from the start.
    COLUMN(std::string, unlock_story_type)
    COLUMN(std::string, unlock_story_id)
};
