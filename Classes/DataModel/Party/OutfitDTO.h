#pragma once
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Party/ClothesEntity.h"

// Clothes, and the traveller who wears them. Those that the game does not have are blank, with the id 0.
struct OutfitDTO : ClothesEntity {
    explicit OutfitDTO(int clothesId);

    CharaEntity wearer;
};
