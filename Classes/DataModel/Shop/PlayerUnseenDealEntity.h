#pragma once
#include "DataModel/DAO/Columns.h"

// The result of a payment that no screen has shown yet: a gacha draw, or the gifts that came with a pack of coins.
struct PlayerUnseenDealEntity {
    TABLE("player_unseen_deal")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, draw)  // GachaDraw::serialize(); empty for a pack
    COLUMN(int, pack_type)
    COLUMN(std::int64_t, bought_at)
};
