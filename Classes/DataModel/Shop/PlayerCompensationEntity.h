#pragma once
#include "DataModel/DAO/Columns.h"

// A compensation is a gift that makes up for a fault of the game. The row exists when the compensation was put into the
// gift box, so that it is not put there again. The server chooses the id. For a compensation from TotalCompEntity, the
// id is that of its row with a minus.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
