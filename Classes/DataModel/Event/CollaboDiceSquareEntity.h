#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

// For dice squares during a collaboration.
struct CollaboDiceSquareEntity : CommonDiceSquareEntity {
    TABLE("collabo_dice_square")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
