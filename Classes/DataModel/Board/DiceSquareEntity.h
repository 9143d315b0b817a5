#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

// A row of the dice square.
struct DiceSquareEntity : CommonDiceSquareEntity {
    TABLE("dice_square")
    COLUMN(int, id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
