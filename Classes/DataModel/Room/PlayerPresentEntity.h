#pragma once
#include "DataModel/DAO/Columns.h"

// A present that the player got from a character.
struct PlayerPresentEntity {
    TABLE("player_present")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, chara_id)
    COLUMN(int, present_id)
};
