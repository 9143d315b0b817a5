#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the player has got the extra login bonus with this id.
struct PlayerExtraLoginBonusEntity {
    TABLE("player_extra_login_bonus")
    COLUMN(int, id)
};
