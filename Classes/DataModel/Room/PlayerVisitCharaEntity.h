#pragma once
#include "DataModel/DAO/Columns.h"

// A placed piece of furniture attracts certain visitors, and has a row for each of them. The row stores the visit that
// is planned or under way, if there is one.
struct PlayerVisitCharaEntity {
    TABLE("player_visit_chara")
    COLUMN(int, id)
    COLUMN(int, room_id, Text)
    COLUMN(int, player_furniture_id, Text)
    COLUMN(int, visit_chara_id, Text)
    COLUMN(int, sub_chara_id, Text)
    COLUMN(int, position, Text)
    COLUMN(std::int64_t, visitAt, Text)
    COLUMN(std::int64_t, leaveAt, Text)
    COLUMN(std::int64_t, nextCheckAt, Text)
    COLUMN(bool, isLoveFilled, Text)
    COLUMN(bool, isNotified, Text)
    COLUMN(int, unVisitfactor)  // a NoVisitReason
};
