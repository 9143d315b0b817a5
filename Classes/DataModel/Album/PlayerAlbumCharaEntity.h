#pragma once
#include "DataModel/DAO/Columns.h"

// How the album shows a story character.
struct PlayerAlbumCharaEntity {
    TABLE("player_album_chara")
    COLUMN(int, id)  // the story character, 1 to 16
    COLUMN(int, clothes_id)
    // As of the player's last look at this character: if more are unlocked now, the album shows that there is something
    // new.
    COLUMN(int, unlock_clothes_count)
};
