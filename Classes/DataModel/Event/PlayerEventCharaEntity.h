#pragma once
#include "DataModel/DAO/Columns.h"

// One of the six characters as it walks the event's board.
struct PlayerEventCharaEntity {
    TABLE("player_event_chara")
    COLUMN(int, id)           // the character, 1 to 6
    COLUMN(bool, state, "1")  // she travels; the others rest
    COLUMN(int, pos)
    COLUMN(int, clothes_id)
};
