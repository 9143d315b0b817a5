#pragma once
#include "DataModel/DAO/Columns.h"

// A voice line of a character in the album.
struct AlbumVoiceEntity {
    TABLE("album_voice")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(std::string, voice_path)
    COLUMN(int, unlock_trip_level)  // the trip level that unlocks the voice; 0: unlocked from the start
};
