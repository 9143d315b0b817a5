#pragma once
#include "DataModel/DAO/Columns.h"

// Exists when the player was shown the announcement with this id.
struct PlayerAnnounceEntity {
    TABLE("player_announce_history")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(bool, isNever)  // the player does not want this announcement to pop up again
};
