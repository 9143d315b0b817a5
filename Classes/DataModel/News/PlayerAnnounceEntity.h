#pragma once
#include "DataModel/DAO/Columns.h"

// An announcement that the player was shown, by its id.
struct PlayerAnnounceEntity {
    TABLE("player_announce_history")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(bool, isNever)  // not to be shown again
};
