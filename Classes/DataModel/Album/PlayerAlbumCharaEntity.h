#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerAlbumCharaEntity {
    TABLE("player_album_chara")
    COLUMN(int, id)  // the story character, 1 to 16
    COLUMN(int, clothes_id)
    // How many clothes were unlocked when the player last looked at them. When more are unlocked, the album marks the
    // character as new.
    COLUMN(int, unlock_clothes_count)
};
