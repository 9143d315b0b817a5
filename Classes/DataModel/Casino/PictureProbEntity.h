#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A set of odds for the slot machine: when it applies. PictureProbDetailEntity has the weights.
struct PictureProbEntity : CommonUnlockEntity {
    TABLE("picture_prob")
    COLUMN(int, id)
    COLUMN(int, fever_type)
    COLUMN(int, type)
    COLUMNS_OF(CommonUnlockEntity)
};
