#pragma once
#include "DataModel/DAO/Columns.h"

// A present that a character gave to the player.
struct PlayerPresentEntity {
    TABLE("player_present")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, chara_id)
    COLUMN(int, present_id)
};
