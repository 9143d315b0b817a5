#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// An item that a campaign, a VirtualCoinBonusBaseEntity, adds to a pack of coins.
struct VirtualCoinBonusItemEntity : CommonItemEntity {
    TABLE("virtual_coin_bonus_item")
    COLUMN(int, id)
    COLUMN(int, bonus_id)
    COLUMN(int, coin_id)  // the pack
    COLUMNS_OF(CommonItemEntity)
};
