#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Shop/CommonItemEntity.h"

struct StepGachaBonusItemEntity : CommonUnlockEntity, CommonItemEntity {
    TABLE("step_gacha_bonus_item")
    COLUMN(int, id)
    COLUMN(int, step_gacha_id)
    COLUMN(std::string, text)
    COLUMNS_OF(CommonUnlockEntity)
    COLUMNS_OF(CommonItemEntity)
};
