#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A visitor in a preview.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;  // 1 to 6
    int seat = 0;
    bool hasClothes = false;  // the player owns them
};
