#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// An item that the player can win or buy: a room item or clothes.
struct CommonItemDTO : MakeOverItemDTO {
    ClothesEntity clothes = {};
};
