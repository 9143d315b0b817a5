#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The items that a campaign guarantees in a draw of ten.
struct Gacha10BonusEntity : CommonUnlockEntity {
    TABLE("gacha_10_bonus")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, count)           // only the draw that follows exactly so many draws of ten gets the bonus
    COLUMN(int, target_rarity)   // 0: any
    COLUMN(int, target_count)    // how many items are guaranteed
    COLUMN(int, scope_of_items)  // 1: guarantees only items that are marked as event items; otherwise any
    COLUMNS_OF(CommonUnlockEntity)
};
