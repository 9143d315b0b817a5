#pragma once
#include "DataModel/DAO/Columns.h"

// A log entry about items that the player has used. The support team reads the log to answer the player's questions.
struct PlayerItemLogEntity {
    TABLE("player_item_log")
    COLUMN(int, id)
    COLUMN(int, type)  // an ItemLogType: see Goods::logType
    COLUMN(int, count)
    COLUMN(std::int64_t, consumed_at)
    COLUMN(std::string, consumed_date, "''")  // the same time as a text, in Japan's time zone
};
