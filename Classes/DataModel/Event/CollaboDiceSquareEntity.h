#pragma once
#include "DataModel/Board/CommonDiceSquareEntity.h"

struct CollaboDiceSquareEntity : CommonDiceSquareEntity {
    TABLE("collabo_dice_square")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMNS_OF(CommonDiceSquareEntity)
};
