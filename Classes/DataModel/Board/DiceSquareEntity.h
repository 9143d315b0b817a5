#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

struct DiceSquareEntity : CommonDiceSquareEntity {
    TABLE("dice_square")
    COLUMN(int, id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
