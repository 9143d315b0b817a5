#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// A costume of a sub character in the album. Its fields are those of AlbumCharaEntity, but the table has only the
// columns of CommonAlbumCharaEntity.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
};
