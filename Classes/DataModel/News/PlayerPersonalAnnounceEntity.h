#pragma once
#include "DataModel/DAO/Columns.h"

// Exists when the player was shown the announcement with this id.
struct PlayerPersonalAnnounceEntity {
    TABLE("player_personal_announce")
    COLUMN(int, id)
};
