#pragma once
#include "DataModel/DAO/Columns.h"

// When the player first got this furniture.
struct PlayerFurnitureHistoryEntity {
    TABLE("player_furniture_hisotry")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(std::int64_t, purchasedAt, Text)
};
