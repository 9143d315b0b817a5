#pragma once
#include "DataModel/DAO/Columns.h"

// Exists when the player owns the clothes with this id.
struct PlayerClothesEntity {
    TABLE("player_clothes")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
};
