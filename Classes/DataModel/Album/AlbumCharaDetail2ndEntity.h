#pragma once
#include "DataModel/DAO/Columns.h"

// When the player taps a character's figure in the album, it takes the next of these poses.
struct AlbumCharaDetail2ndEntity {
    TABLE("album_chara_detail_2nd")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, clothes_id)
    COLUMN(int, anim)
    COLUMN(int, pose)
    COLUMN(int, face)
};
