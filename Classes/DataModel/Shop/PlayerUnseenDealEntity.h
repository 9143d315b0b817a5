#pragma once
#include "DataModel/DAO/Columns.h"

// Paid for, but not shown yet: the items of a gacha draw, or the gifts with a pack of coins.
struct PlayerUnseenDealEntity {
    TABLE("player_unseen_deal")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, draw)  // from GachaDraw::serialize(); "" for a pack of coins
    COLUMN(int, pack_type)
    COLUMN(std::int64_t, bought_at)
};
