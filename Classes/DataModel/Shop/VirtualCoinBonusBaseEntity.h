#pragma once
#include "DataModel/DAO/Columns.h"

// During this campaign, packs of coins come with gifts.
struct VirtualCoinBonusBaseEntity {
    TABLE("virtual_coin_bonus_base")
    COLUMN(int, id)
    COLUMN(int, announce_id)
    COLUMN(std::string, text)
};
