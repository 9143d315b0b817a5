#pragma once
#include "DataModel/Party/CharaType.h"
#include "DataModel/Party/PlayerCharaEntity.h"

// One of the six characters, with the experience that the next trip level takes.
struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;
};
