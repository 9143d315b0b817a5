#pragma once
#include "DataModel/DAO/Columns.h"

// An earlier opening of an event whose reward for the final rank is still due.
struct PlayerUnpaidPlaceEntity {
    TABLE("player_unpaid_place")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, event_id)
    COLUMN(int, opened_on)    // as PlayerEventEntity::opened_on
    COLUMN(std::string, uid)  // as PlayerEventEntity::lobi_uid
    COLUMN(int, score)
};
