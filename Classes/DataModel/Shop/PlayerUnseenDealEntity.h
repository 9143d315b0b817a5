#pragma once
#include "DataModel/DAO/Columns.h"

// What a deal has brought and no screen has shown yet: a gacha's draw, or the gifts that came with a pack of coins.
struct PlayerUnseenDealEntity {
    TABLE("player_unseen_deal")
    COLUMN(int, id, AutoIncrement)
    COLUMN(std::string, draw)  // GachaDraw::serialize(); empty for a pack
    COLUMN(int, pack_type)
    COLUMN(std::int64_t, bought_at)
};
