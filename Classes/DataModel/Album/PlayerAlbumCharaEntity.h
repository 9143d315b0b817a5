#pragma once
#include "DataModel/DAO/Columns.h"

// How the album shows a story character.
struct PlayerAlbumCharaEntity {
    TABLE("player_album_chara")
    COLUMN(int, id)  // the story character, 1 to 16
    COLUMN(int, clothes_id)
    COLUMN(int, unlock_clothes_count)  // at the player's last visit. If there are more now, they are new
};
