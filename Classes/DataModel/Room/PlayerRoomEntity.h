#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerRoomEntity {
    TABLE("player_room")
    COLUMN(int, id)
    COLUMN(std::string, name, "''")
    COLUMN(int, bg_id, "1")
    COLUMN(int, poster_1_id)  // 0: none
    COLUMN(int, poster_2_id)  // 0: none
    COLUMN(bool, hasRoomExtended)
    COLUMN(std::int64_t, sub_chara_next_check_at)  // when the next sub character may come
    COLUMN(bool, isLocked)

    static constexpr db::FirstRow firstRow{"id", "1"};
};
