#pragma once
#include "DataModel/DAO/Columns.h"

// What the album shows of a story character.
struct PlayerAlbumCharaEntity {
    TABLE("player_album_chara")
    COLUMN(int, id)  // the story character, 1 to 16
    COLUMN(int, clothes_id)
    COLUMN(int, unlock_clothes_count)  // the count at the last visit; a higher count means new clothes
};
