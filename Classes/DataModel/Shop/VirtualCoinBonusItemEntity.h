#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

struct VirtualCoinBonusItemEntity : CommonItemEntity {
    TABLE("virtual_coin_bonus_item")
    COLUMN(int, id)
    COLUMN(int, bonus_id)  // a VirtualCoinBonusBaseEntity
    COLUMN(int, coin_id)   // a VirtualCoinEntity::type
    COLUMNS_OF(CommonItemEntity)
};
