#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerCharaEntity {
    TABLE("player_chara")
    COLUMN(int, id)           // the character, 1 to 6
    COLUMN(bool, state, "1")  // true: travels, false: rests
    COLUMN(int, pos)          // in the party, 0 to 5
    COLUMN(int, clothes_id)
    COLUMN(int, trip_level, "1")
    COLUMN(int, trip_exp)
    COLUMN(int, total_trip_exp)
    COLUMN(int, love_rate)  // how fond the character is of the player
};
