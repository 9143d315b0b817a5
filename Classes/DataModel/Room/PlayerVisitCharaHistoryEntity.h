#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerVisitCharaHistoryEntity {
    TABLE("player_visit_chara_history")
    COLUMN(int, id)
    COLUMN(int, room_id, Text)
    COLUMN(int, visit_chara_id, Text)
    COLUMN(int, chara_id, Text)
    COLUMN(int, clothes_id, Text)
    COLUMN(int, sub_chara_id, Text)
    COLUMN(std::int64_t, leaveAt, Text)
    COLUMN(int, earnedLoveRate, Text)
    COLUMN(std::int64_t, yen, Text)  // the cost of the visit
};
