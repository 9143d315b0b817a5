#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

// A number of dice that a dice square can give.
struct DiceSquareEntity : CommonDiceSquareEntity {
    TABLE("dice_square")
    COLUMN(int, id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
