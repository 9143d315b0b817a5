#pragma once
#include "DataModel/DAO/Columns.h"

// How many the player holds of an item.
struct PlayerItemEntity {
    TABLE("player_item")
    COLUMN(int, id)
    COLUMN(std::string, type)  // item code
    COLUMN(std::int64_t, count)
};
