#pragma once
#include "DataModel/DAO/Columns.h"

// A wallpaper that the player has, by its id. The first one is there from the start.
struct PlayerBgEntity {
    TABLE("player_bg")
    COLUMN(int, id)
    COLUMN(bool, isPurchased)
    COLUMN(bool, isNew, "1")
    COLUMN(int, count, "1")
    COLUMN(std::int64_t, purchasedAt, Text)

    static constexpr db::FirstRow firstRow{"id, isPurchased, isNew", "1, 1, 0"};
};
