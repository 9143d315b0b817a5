#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// Any item that can be won: a thing for a room, or clothes.
struct CommonItemDTO : MakeOverItemDTO {
    ClothesEntity clothes;
};
