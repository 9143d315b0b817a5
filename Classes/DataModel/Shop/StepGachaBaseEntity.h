#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// In a step-up gacha, the player makes several draws in a fixed order. This is one of these steps, with its own price
// and odds.
struct StepGachaBaseEntity : CommonUnlockEntity {
    TABLE("step_gacha_base")
    COLUMN(int, id)
    COLUMN(int, gacha_id)
    COLUMN(int, step_count)
    COLUMN(int, gacha_count_at_once)
    COLUMN(int, price_of_coin)
    COLUMN(int, target_rarity)
    COLUMN(float, gacha_prob_rate)  // how many times better the odds for rare items are than usual; 1: the same
    COLUMN(int, target_count)       // how many items of target_rarity are guaranteed
    COLUMN(int, scope_of_items)     // 1: only the event's items count for the guarantee; otherwise all items do
    COLUMNS_OF(CommonUnlockEntity)

    bool hasBetterOdds() const { return gacha_prob_rate > 1; }  // the odds are then in StepGachaItemProbEntity
};
