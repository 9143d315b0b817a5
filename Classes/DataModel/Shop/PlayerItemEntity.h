#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerItemEntity {
    TABLE("player_item")
    COLUMN(int, id)
    COLUMN(std::string, type)  // a GoodsCode, such as "OD"
    COLUMN(std::int64_t, count)
};
