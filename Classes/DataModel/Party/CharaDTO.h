#pragma once
#include "DataModel/Party/PlayerCharaEntity.h"

// The party's six characters.
enum class CharaType { First = 0, Second, Third, Fourth, Fifth, Sixth };

// The tables number the characters from 1.
constexpr int idOf(CharaType chara) { return static_cast<int>(chara) + 1; }
constexpr CharaType charaOf(int id) { return static_cast<CharaType>(id - 1); }

// One of the six characters, with the experience that the next trip level takes.
struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;
};
