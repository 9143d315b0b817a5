#pragma once
#include "DataModel/DAO/Columns.h"

// An action that later rules look back at, such as a sale of dolls.
struct PlayerActionLogEntity {
    TABLE("player_action_log")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, type)
    COLUMN(std::int64_t, param)
    COLUMN(std::int64_t, consumed_at)
    COLUMN(std::string, consumed_date, "''")  // the same time as text, in Japan's time
    COLUMN(std::int64_t, param2)
};
