#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Tells which items a campaign guarantees when the player draws ten items at once.
struct Gacha10BonusEntity : CommonUnlockEntity {
    TABLE("gacha_10_bonus")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, count)           // the row applies after exactly this many draws of ten
    COLUMN(int, target_rarity)   // 0: any
    COLUMN(int, target_count)    // how many items are guaranteed
    COLUMN(int, scope_of_items)  // 1: only the event's items count for the guarantee; otherwise all items do
    COLUMNS_OF(CommonUnlockEntity)
};
