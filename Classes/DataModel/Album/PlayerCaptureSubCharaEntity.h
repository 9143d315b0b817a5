#pragma once
#include "DataModel/DAO/Columns.h"

// A photo from a room.
struct PlayerCaptureSubCharaEntity {
    TABLE("player_capture_sub_chara")
    COLUMN(int, id)
    COLUMN(int, room_id, Text)
    COLUMN(int, sub_chara_id, Text)
    COLUMN(int, album_order, Text)  // on the page of all sub characters; the newest photo is 1
    COLUMN(std::string, filePath)
    COLUMN(std::int64_t, capturedAt, Text)
};
