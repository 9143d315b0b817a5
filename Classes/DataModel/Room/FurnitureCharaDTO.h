#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A visitor on a seat, for pictures of the furniture.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;  // the character who wears the clothes, 1 to 6
    int seat = 0;
    bool hasClothes = false;  // the player has seen them
};
