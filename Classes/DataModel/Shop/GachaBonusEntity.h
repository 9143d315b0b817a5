#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Shop/CommonItemEntity.h"

// A gift that comes with a draw from a gacha.
struct GachaBonusEntity : CommonUnlockEntity, CommonItemEntity {
    TABLE("gacha_bonus")
    COLUMN(int, id)
    COLUMN(int, bonus_group)
    COLUMN(std::string, text)
    COLUMNS_OF(CommonUnlockEntity)
    COLUMNS_OF(CommonItemEntity)
};
