#pragma once
#include "DataModel/DAO/Columns.h"

// The row exists when the player was shown the announcement with this id.
struct PlayerAnnounceEntity {
    TABLE("player_announce_history")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(bool, isNever)  // whether the player has asked that it no longer pops up
};
