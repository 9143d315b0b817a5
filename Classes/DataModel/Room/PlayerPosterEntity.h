#pragma once
#include "DataModel/DAO/Columns.h"

// The player's copies of the poster with this id.
struct PlayerPosterEntity {
    TABLE("player_poster")
    COLUMN(int, id)
    COLUMN(bool, isPurchased)
    COLUMN(bool, isNew, "1")
    COLUMN(int, count, "1")
    COLUMN(std::int64_t, purchasedAt, Text)
};
