#pragma once
#include "DataModel/DAO/Columns.h"

// A gift that makes up for a fault of the game, and must not be given again. `id` comes from the server or, for a
// TotalCompEntity, is its negative id.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
