#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// An item that a VirtualCoinBonusBaseEntity's campaign adds to a pack.
struct VirtualCoinBonusItemEntity : CommonItemEntity {
    TABLE("virtual_coin_bonus_item")
    COLUMN(int, id)
    COLUMN(int, bonus_id)
    COLUMN(int, coin_id)  // the pack
    COLUMNS_OF(CommonItemEntity)
};
