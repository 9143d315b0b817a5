#pragma once
#include "DataModel/DAO/Columns.h"

// A photo from a room.
struct PlayerCaptureCharaEntity {
    TABLE("player_capture_chara")
    COLUMN(int, id)
    COLUMN(int, room_id, Text)
    COLUMN(int, chara_id, Text)
    COLUMN(int, album_order, Text)  // on the character's page; the newest photo is 1
    COLUMN(std::string, filePath)
    COLUMN(std::int64_t, capturedAt, Text)
};
