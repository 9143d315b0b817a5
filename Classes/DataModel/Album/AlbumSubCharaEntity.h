#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// An AlbumCharaEntity for the sub characters, whose table fills only the ids and the unlocking story.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(CommonAlbumCharaEntity)
};
