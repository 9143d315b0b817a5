#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A visitor in the preview of a piece of furniture.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;          // the character who wears the clothes, 1 to 6
    int seat = 0;             // the number of the visitor's seat
    bool hasClothes = false;  // whether the player owns the clothes that the visitor wears
};
