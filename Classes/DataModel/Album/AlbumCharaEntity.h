#pragma once
#include "DataModel/Album/CommonAlbumCharaEntity.h"
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"

// Clothes of a story character in the album, and what unlocks them.
struct AlbumCharaEntity : CommonAlbumCharaEntity, CommonUnlockEntity {
    TABLE("album_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
    COLUMN(int, hide)
    COLUMN(std::string, unlock_text)
    COLUMNS_OF(CommonUnlockEntity)

    std::string file() const { return StoryCharaSeqDTO::figureOf(chara_id, clothes) + ".csb"; }
};
