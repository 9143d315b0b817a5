#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

// One of the results of a dice square.
struct DiceSquareEntity : CommonDiceSquareEntity {
    TABLE("dice_square")
    COLUMN(int, id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
