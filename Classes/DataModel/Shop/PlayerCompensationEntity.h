#pragma once
#include "DataModel/DAO/Columns.h"

// A compensation that is in the gift box, by the server's id. The server sends it until it is acknowledged.
struct PlayerCompensationEntity {
    TABLE("player_compensation")
    COLUMN(int, id)
};
