#pragma once
#include "DataModel/DAO/Columns.h"

// The player's copies of the wallpaper with this id. A new player has one of wallpaper 1.
struct PlayerBgEntity {
    TABLE("player_bg")
    COLUMN(int, id)
    COLUMN(bool, isPurchased)
    COLUMN(bool, isNew, "1")
    COLUMN(int, count, "1")
    COLUMN(std::int64_t, purchasedAt, Text)

    static constexpr db::FirstRow firstRow{"id, isPurchased, isNew", "1, 1, 0"};
};
