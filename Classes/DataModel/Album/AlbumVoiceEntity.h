#pragma once
#include "DataModel/DAO/Columns.h"

struct AlbumVoiceEntity {
    TABLE("album_voice")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(std::string, voice_path)
    COLUMN(int, unlock_trip_level)  // 0: unlocked from the start
};
