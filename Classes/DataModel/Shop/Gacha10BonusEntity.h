#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The items that a campaign guarantees in a draw of ten.
struct Gacha10BonusEntity : CommonUnlockEntity {
    TABLE("gacha_10_bonus")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, count)           // after exactly so many draws of ten
    COLUMN(int, target_rarity)   // 0: any
    COLUMN(int, target_count)    // how many items are guaranteed
    COLUMN(int, scope_of_items)  // 1: only the event's items; otherwise all
    COLUMNS_OF(CommonUnlockEntity)
};
