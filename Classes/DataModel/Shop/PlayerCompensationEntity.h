#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when this compensation was put into the gift box, so that it is not put there again. The id is the
// server's or, for a TotalCompEntity, that row's id with a minus.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
