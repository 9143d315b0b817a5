#pragma once
#include "DataModel/ClothesEntity.h"
#include "DataModel/MakeOverItemDTO.h"

// Any item that can be won: a thing for a room, or clothes.
struct CommonItemDTO : MakeOverItemDTO {
    ClothesEntity clothes;
};
