#pragma once
#include "DataModel/DAO/Columns.h"

// A campaign that adds items to the packs of coins.
struct VirtualCoinBonusBaseEntity {
    TABLE("virtual_coin_bonus_base")
    COLUMN(int, id)
    COLUMN(int, announce_id)
    COLUMN(std::string, text)
};
