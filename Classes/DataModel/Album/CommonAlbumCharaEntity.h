#pragma once
#include "DataModel/DAO/Columns.h"

// Clothes in the album, and the story that unlocks them.
struct CommonAlbumCharaEntity {
    NO_TABLE
    COLUMN(int, id)
    COLUMN(int, clothes)
    COLUMN(int, chara_id)
    COLUMN(std::string, unlock_story_type)
    COLUMN(std::string, unlock_story_id)
};
