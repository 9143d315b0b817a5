#pragma once
#include "DataModel/DAO/Columns.h"

// An item's weight at a step, compared with the others.
struct StepGachaItemProbEntity {
    TABLE("step_gacha_item_prob")
    COLUMN(int, id)
    COLUMN(int, gacha_item_id)
    COLUMN(int, step_count)
    COLUMN(double, step_item_prob)
};
