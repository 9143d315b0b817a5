#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Tells when a set of odds for the slot machine applies. The odds are in PictureProbDetailEntity.
struct PictureProbEntity : CommonUnlockEntity {
    TABLE("picture_prob")
    COLUMN(int, id)
    COLUMN(int, fever_type)
    COLUMN(int, type)
    COLUMNS_OF(CommonUnlockEntity)
};
