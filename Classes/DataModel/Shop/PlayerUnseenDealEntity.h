#pragma once
#include "DataModel/DAO/Columns.h"

// What the player has got for a payment, but has not been shown yet: the items of a gacha draw, or the gifts that came
// with a pack of coins.
struct PlayerUnseenDealEntity {
    TABLE("player_unseen_deal")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, draw)  // the drawn items, as GachaDraw::serialize() writes them; "" for a pack of coins
    COLUMN(int, pack_type)
    COLUMN(std::int64_t, bought_at)
};
