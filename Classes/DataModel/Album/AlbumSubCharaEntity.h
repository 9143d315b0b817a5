#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// A sub character's costume in the album. This table lacks AlbumCharaEntity's own columns, which keep their defaults.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
};
