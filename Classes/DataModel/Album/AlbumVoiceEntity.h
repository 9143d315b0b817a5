#pragma once
#include "DataModel/DAO/Columns.h"

// A voice in the album. Its unlock_trip_level is a number, unlike that of the unlock columns.
struct AlbumVoiceEntity {
    TABLE("album_voice")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(std::string, voice_path)
    COLUMN(int, unlock_trip_level)
};
