#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Clothes of a story character in the album, and what unlocks them.
struct AlbumCharaEntity : CommonUnlockEntity {
    TABLE("album_chara")
    COLUMN(int, id)
    COLUMN(int, clothes)
    COLUMN(int, chara_id)
    COLUMN(int, hide)
    COLUMN(std::string, unlock_story_type)
    COLUMN(std::string, unlock_story_id)
    COLUMN(std::string, unlock_text)
    COLUMNS_OF(CommonUnlockEntity)
};
