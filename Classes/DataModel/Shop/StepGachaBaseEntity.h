#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A step of a step-up gacha, whose draws have a fixed order, each with its own price and odds.
struct StepGachaBaseEntity : CommonUnlockEntity {
    TABLE("step_gacha_base")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, step_count)
    COLUMN(int, gacha_count_at_once)
    COLUMN(int, price_of_coin)
    COLUMN(int, target_rarity)
    COLUMN(float, gacha_prob_rate)  // how many times better the odds for rare items are; 1: as usual
    COLUMN(int, target_count)       // how many items of target_rarity are guaranteed
    COLUMN(int, scope_of_items)     // 1: guarantees only items that are marked as event items; otherwise any
    COLUMNS_OF(CommonUnlockEntity)

    bool hasBetterOdds() const { return gacha_prob_rate > 1; }  // which are in StepGachaItemProbEntity
};
