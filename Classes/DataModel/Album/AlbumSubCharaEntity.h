#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// The album's entry for a costume of a sub character. The table has only the columns of CommonAlbumCharaEntity, so the
// other fields of AlbumCharaEntity keep their defaults.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
};
