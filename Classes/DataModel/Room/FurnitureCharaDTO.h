#pragma once
#include "DataModel/Room/VisitCharaEntity.h"

// A visitor on its seat, as previews of furniture show it.
struct FurnitureCharaDTO : VisitCharaEntity {
    int charaId = 0;  // who wears the clothes, 1 to 6
    int seat = 0;
    bool hasClothes = false;  // the player has seen them
};
