#pragma once
#include "DataModel/DAO/Columns.h"

// A compensation that was put into the gift box, so that it is not put there again. The id is the server's or, for a
// row of total_comp, that row's id with a minus.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
