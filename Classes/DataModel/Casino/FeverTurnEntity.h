#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// In a fever, after a jackpot, the slot machine pays more for some games.
struct FeverTurnEntity : CommonUnlockEntity {
    TABLE("fever_turn")
    COLUMN(int, id)
    COLUMN(int, fever_type)  // 1: ordinary; 2: ultra
    COLUMNS_OF(CommonUnlockEntity)
};
