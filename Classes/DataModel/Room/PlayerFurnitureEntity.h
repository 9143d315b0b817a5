#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerFurnitureEntity {
    TABLE("player_furniture")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, room_id, Text)  // the last room in which it was placed; 0: none yet
    COLUMN(int, furniture_id, "1")
    COLUMN(bool, isInUse, "1")
    COLUMN(int, x, "1")
    COLUMN(int, y, "1")
};
