#pragma once
#include "DataModel/Party/ClothesEntity.h"
#include "DataModel/Room/MakeOverItemDTO.h"

// A room item or clothes.
struct CommonItemDTO : MakeOverItemDTO {
    ClothesEntity clothes = {};
};
