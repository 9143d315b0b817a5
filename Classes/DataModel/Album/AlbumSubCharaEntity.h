#pragma once
#include "DataModel/Album/AlbumCharaEntity.h"

// The same for the sub characters, whose table fills the ids and the unlocking story alone.
struct AlbumSubCharaEntity : AlbumCharaEntity {
    TABLE("album_sub_chara")
    COLUMNS_OF(AlbumCharaEntity)
};
