#pragma once
#include "DataModel/DAO/Columns.h"

// A character's pose in the album.
struct AlbumCharaDetail2ndEntity {
    TABLE("album_chara_detail_2nd")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
};
