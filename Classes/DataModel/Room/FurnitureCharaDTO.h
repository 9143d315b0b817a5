#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A character who is shown on a piece of furniture in its preview, as in the shop.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;  // 1 to 6
    int seat = 0;
    bool hasClothes = false;  // the player owns them
};
