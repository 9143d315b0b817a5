#pragma once
#include "DataModel/DAO/Columns.h"

// An extra login bonus that was granted, by its id.
struct PlayerExtraLoginBonusEntity {
    TABLE("player_extra_login_bonus")
    COLUMN(int, id)
};
