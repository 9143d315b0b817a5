#pragma once
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/ClothesEntity.h"

// Clothes and who wears them. Both are blank, with the id 0, when the master data lacks the clothes.
struct OutfitDTO : ClothesEntity {
    explicit OutfitDTO(int clothesId);

    CharaEntity wearer;
};
