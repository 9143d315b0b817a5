#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// Tells when a set of odds for the slot machine applies. The odds are in PictureProbDetailEntity.
struct PictureProbEntity : CommonUnlockEntity {
    TABLE("picture_prob")
    COLUMN(int, id)
    COLUMN(int, fever_type)  // 0: no fever; 1: an ordinary fever; 2: an ultra fever
    COLUMN(int, type)        // the stage of the fever
    COLUMNS_OF(CommonUnlockEntity)
};
