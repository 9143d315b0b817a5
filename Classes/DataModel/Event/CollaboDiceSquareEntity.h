#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

// A row of the dice square during a collaboration.
struct CollaboDiceSquareEntity : CommonDiceSquareEntity {
    TABLE("collabo_dice_square")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
