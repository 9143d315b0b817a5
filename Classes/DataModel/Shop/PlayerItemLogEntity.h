#pragma once
#include "DataModel/DAO/Columns.h"

// Used items, for questions to the support team.
struct PlayerItemLogEntity {
    TABLE("player_item_log")
    COLUMN(int, id)
    COLUMN(int, type)  // an ItemLogType: see Goods::logType
    COLUMN(int, count)
    COLUMN(std::int64_t, consumed_at)
    COLUMN(std::string, consumed_date, "''")  // the same in Japan's time zone
};
