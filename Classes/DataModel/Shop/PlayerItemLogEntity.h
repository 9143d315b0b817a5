#pragma once
#include "DataModel/DAO/Columns.h"

// Items that the player has used. The support team reads this log to answer the player's questions.
struct PlayerItemLogEntity {
    TABLE("player_item_log")
    COLUMN(int, id)
    COLUMN(int, type)  // an ItemLogType: see Goods::logType
    COLUMN(int, count)
    COLUMN(std::int64_t, consumed_at)
    COLUMN(std::string, consumed_date, "''")  // the same in Japan's time zone
};
