#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Items that a campaign guarantees in a draw of ten.
struct Gacha10BonusEntity : CommonUnlockEntity {
    TABLE("gacha_10_bonus")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, count)           // how many draws of ten the player has made before
    COLUMN(int, target_rarity)   // 0: any
    COLUMN(int, target_count)    // how many such items are guaranteed
    COLUMN(int, scope_of_items)  // 1: only items of the event count for the guarantee
    COLUMNS_OF(CommonUnlockEntity)
};
