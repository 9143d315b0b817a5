#pragma once
#include "DataModel/PlayerCharaEntity.h"

// The party's six characters.
enum class CharaType { First = 0, Second, Third, Fourth, Fifth, Sixth };

// One of them, with what the next trip level asks for.
struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;
};
