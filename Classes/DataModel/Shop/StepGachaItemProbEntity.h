#pragma once
#include "DataModel/DAO/Columns.h"

// In a step-up gacha, the player's first draw (step 1), the second and so on have different odds. `step_item_prob` is
// an item's weight, compared with the gacha's other items at the same step.
struct StepGachaItemProbEntity {
    TABLE("step_gacha_item_prob")
    COLUMN(int, id)
    COLUMN(int, gacha_item_id)
    COLUMN(int, step_count)
    COLUMN(double, step_item_prob)
};
