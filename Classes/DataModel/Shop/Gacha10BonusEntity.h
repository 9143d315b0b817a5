#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Items that a campaign guarantees in a draw of ten.
struct Gacha10BonusEntity : CommonUnlockEntity {
    TABLE("gacha_10_bonus")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, count)
    COLUMN(int, target_rarity)
    COLUMN(int, target_count)
    COLUMN(int, scope_of_items)
    COLUMNS_OF(CommonUnlockEntity)
};
