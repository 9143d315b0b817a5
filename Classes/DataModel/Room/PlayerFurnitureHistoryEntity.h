#pragma once
#include "DataModel/DAO/Columns.h"

// When the player first got the furniture with this id.
struct PlayerFurnitureHistoryEntity {
    TABLE("player_furniture_hisotry")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(std::int64_t, purchasedAt, Text)
};
