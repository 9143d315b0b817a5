#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

// A number of dice that a dice square can give during a collaboration.
struct CollaboDiceSquareEntity : CommonDiceSquareEntity {
    TABLE("collabo_dice_square")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
