#pragma once
#include "DataModel/DAO/Columns.h"

// Placed furniture has a row for each visitor whom it attracts, with the visit that is planned or under way, if any.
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
