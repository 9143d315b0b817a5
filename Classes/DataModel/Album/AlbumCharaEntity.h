#pragma once
#include "DataModel/Album/CommonAlbumCharaEntity.h"
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Story/StoryCharaSeqDTO.h"

// A costume in the album that a character wears in stories, and the stories that unlock it. A costume may have several
// rows: one fulfilled row unlocks it.
struct AlbumCharaEntity : CommonAlbumCharaEntity, CommonUnlockEntity {
    TABLE("album_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
    COLUMN(int, hide)  // 1: the album does not show the costume before it is unlocked
    COLUMN(std::string, unlock_text)
    COLUMNS_OF(CommonUnlockEntity)

    std::string file() const { return StoryCharaSeqDTO::figureOf(chara_id, clothes) + ".csb"; }
};
