#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// An item that can be won: a room item or clothes.
struct CommonItemDTO : MakeOverItemDTO {
    ClothesEntity clothes;
};
