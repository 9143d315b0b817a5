#pragma once
#include "DataModel/DAO/Columns.h"

// How likely an item is at a step of a step-up gacha, compared with the others.
struct StepGachaItemProbEntity {
    TABLE("step_gacha_item_prob")
    COLUMN(int, id)
    COLUMN(int, gacha_item_id)
    COLUMN(int, step_count)
    COLUMN(double, step_item_prob)
};
