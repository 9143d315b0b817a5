#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the player was shown the personal announcement with this id.
struct PlayerPersonalAnnounceEntity {
    TABLE("player_personal_announce")
    COLUMN(int, id)
};
