#pragma once
#include "DataModel/DAO/Columns.h"

// Clothes that the player owns, by their id.
struct PlayerClothesEntity {
    TABLE("player_clothes")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
};
