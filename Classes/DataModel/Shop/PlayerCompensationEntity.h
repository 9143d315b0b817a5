#pragma once
#include "DataModel/DAO/Columns.h"

// A compensation (a gift that makes up for a fault of the game) that was put into the gift box. This row keeps the
// player from getting it again. `id` comes from the server or, for a gift from TotalCompEntity, is the negative id of
// its row.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
