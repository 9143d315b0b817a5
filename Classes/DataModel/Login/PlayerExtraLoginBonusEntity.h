#pragma once
#include "DataModel/DAO/Columns.h"

// Exists when the player has got the bonus with this id.
struct PlayerExtraLoginBonusEntity {
    TABLE("player_extra_login_bonus")
    COLUMN(int, id)
};
