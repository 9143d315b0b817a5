#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A visitor who sits on a piece of furniture in the picture that the shop shows of the furniture.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;          // the character who wears the clothes, 1 to 6
    int seat = 0;             // the number of the visitor's seat
    bool hasClothes = false;  // whether the player has the clothes
};
