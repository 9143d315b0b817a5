#pragma once
#include "DataModel/Album/CommonAlbumCharaEntity.h"
#include "DataModel/Game/CommonUnlockEntity.h"

// Clothes of a story character in the album, and what unlocks them.
struct AlbumCharaEntity : CommonAlbumCharaEntity, CommonUnlockEntity {
    TABLE("album_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
    COLUMN(int, hide)
    COLUMN(std::string, unlock_text)
    COLUMNS_OF(CommonUnlockEntity)
};
