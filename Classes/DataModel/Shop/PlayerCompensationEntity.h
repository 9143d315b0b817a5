#pragma once
#include "DataModel/DAO/Columns.h"

// A compensation that came into the gift box. The server's have the id under which it sends them until they are
// acknowledged; those of total_comp have their own with a minus.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
