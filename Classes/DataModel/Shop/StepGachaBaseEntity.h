#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A step of a step-up gacha, with its own price and odds.
struct StepGachaBaseEntity : CommonUnlockEntity {
    TABLE("step_gacha_base")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, step_count)
    COLUMN(int, gacha_count_at_once)
    COLUMN(int, price_of_coin)
    COLUMN(int, target_rarity)
    COLUMN(float, gacha_prob_rate)
    COLUMN(int, target_count)
    COLUMN(int, scope_of_items)
    COLUMNS_OF(CommonUnlockEntity)
};
