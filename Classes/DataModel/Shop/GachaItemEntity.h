#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct GachaItemEntity : CommonUnlockEntity {
    TABLE("gacha_item")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, item_id)
    COLUMN(int, item_type)       // a MakeOverItemType
    COLUMN(int, gacha10_target)  // other than 0: ten draws guarantee at least one item with this mark
    COLUMN(double, prob)         // how likely the item is, compared with the others
    COLUMN(double, guarantee_prob)
    COLUMN(bool, is_event_gacha_item)
    COLUMNS_OF(CommonUnlockEntity)
};
