#pragma once
#include "DataModel/DAO/Columns.h"

// A kind of furniture that was ever bought, by its id.
struct PlayerFurnitureHistoryEntity {
    TABLE("player_furniture_hisotry")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(std::int64_t, purchasedAt, Text)
};
