#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// A gift that comes with a pack of coins in a campaign.
struct VirtualCoinBonusItemEntity : CommonItemEntity {
    TABLE("virtual_coin_bonus_item")
    COLUMN(int, id)
    COLUMN(int, bonus_id)  // the campaign, a VirtualCoinBonusBaseEntity
    COLUMN(int, coin_id)   // the type of the pack, as in VirtualCoinEntity
    COLUMNS_OF(CommonItemEntity)
};
