#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// A sub character's costume in the album. AlbumCharaEntity's own columns are missing here, and keep their defaults.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
};
