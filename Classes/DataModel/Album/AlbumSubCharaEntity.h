#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// The same as AlbumCharaEntity, for the sub characters. Its table has only the columns of CommonAlbumCharaEntity.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
};
