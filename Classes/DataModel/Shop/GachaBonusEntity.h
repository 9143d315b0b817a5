#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Shop/CommonItemEntity.h"

// An item that comes with the draws of a gacha.
struct GachaBonusEntity : CommonUnlockEntity, CommonItemEntity {
    TABLE("gacha_bonus")
    COLUMN(int, id)
    COLUMN(int, bonus_group)
    COLUMN(std::string, text)
    COLUMNS_OF(CommonUnlockEntity)
    COLUMNS_OF(CommonItemEntity)
};
