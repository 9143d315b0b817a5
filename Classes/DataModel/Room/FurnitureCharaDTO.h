#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A visitor in the preview of a piece of furniture.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;  // 1 to 6
    int seat = 0;
    bool hasClothes = false;  // whether the player owns the visitor's clothes
};
