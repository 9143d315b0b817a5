#pragma once
#include "DataModel/DAO/Columns.h"

// A campaign in which packs of coins come with gifts.
struct VirtualCoinBonusBaseEntity {
    TABLE("virtual_coin_bonus_base")
    COLUMN(int, id)
    COLUMN(int, announce_id)
    COLUMN(std::string, text)
};
