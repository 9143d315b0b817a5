#pragma once
#include "DataModel/DAO/Columns.h"

// A past run of an event, whose reward for the final rank is still due.
struct PlayerUnpaidPlaceEntity {
    TABLE("player_unpaid_place")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, event_id)
    COLUMN(int, opened_on)    // the first day of this run of the event, such as 20240131
    COLUMN(std::string, uid)  // the player's accounts at the ranking service, such as "u1,u2"
    COLUMN(int, score)
};
