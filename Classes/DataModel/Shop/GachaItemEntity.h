#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct GachaItemEntity : CommonUnlockEntity {
    TABLE("gacha_item")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, item_id)
    COLUMN(int, item_type)       // a MakeOverItemType
    COLUMN(int, gacha10_target)  // other than 0: ten draws guarantee one such item
    COLUMN(double, prob)         // a weight, compared with the other items
    COLUMN(double, guarantee_prob)
    COLUMN(bool, is_event_gacha_item)
    COLUMNS_OF(CommonUnlockEntity)
};
