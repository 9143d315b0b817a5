#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// When the slot machine's odds in PictureProbDetailEntity apply.
struct PictureProbEntity : CommonUnlockEntity {
    TABLE("picture_prob")
    COLUMN(int, id)
    COLUMN(int, fever_type)  // 0: no fever; 1: ordinary; 2: ultra
    COLUMN(int, type)        // the stage of the fever
    COLUMNS_OF(CommonUnlockEntity)
};
