#pragma once
#include "DataModel/DAO/Columns.h"

// On the boards of events, the party has its own members, order and clothes.
struct PlayerEventCharaEntity {
    TABLE("player_event_chara")
    COLUMN(int, id)           // the character, 1 to 6
    COLUMN(bool, state, "1")  // true: travels, false: rests
    COLUMN(int, pos)
    COLUMN(int, clothes_id)
};
