#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A kind of fever at the slot machine.
struct FeverTurnEntity : CommonUnlockEntity {
    TABLE("fever_turn")
    COLUMN(int, id)
    COLUMN(int, fever_type)
    COLUMNS_OF(CommonUnlockEntity)
};
