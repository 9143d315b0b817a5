#pragma once
#include "DataModel/DAO/Columns.h"

// From a character.
struct PlayerPresentEntity {
    TABLE("player_present")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, chara_id)
    COLUMN(int, present_id)
};
