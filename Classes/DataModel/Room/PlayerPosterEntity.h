#pragma once
#include "DataModel/DAO/Columns.h"

// How many copies of the poster with this id the player owns.
struct PlayerPosterEntity {
    TABLE("player_poster")
    COLUMN(int, id)
    COLUMN(bool, isPurchased)
    COLUMN(bool, isNew, "1")
    COLUMN(int, count, "1")
    COLUMN(std::int64_t, purchasedAt, Text)
};
