#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

struct DungeonClothesEffectEntity : CommonUnlockEntity {
    TABLE("dungeon_clothes_effect")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, clothes_id)
    COLUMN(double, atk_bonus_per)
    COLUMN(std::int64_t, hp_bonus)
    COLUMNS_OF(CommonUnlockEntity)
};
