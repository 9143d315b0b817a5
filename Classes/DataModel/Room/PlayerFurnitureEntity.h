#pragma once
#include "DataModel/DAO/Columns.h"

// A piece of furniture that the player owns, and its place in a room.
struct PlayerFurnitureEntity {
    TABLE("player_furniture")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, room_id, Text)  // 0 for a piece just bought
    COLUMN(int, furniture_id, "1")
    COLUMN(bool, isInUse, "1")
    COLUMN(int, x, "1")
    COLUMN(int, y, "1")
};
