#pragma once
#include "DataModel/Party/PlayerCharaEntity.h"

// The party's six characters.
enum class CharaType { First = 0, Second, Third, Fourth, Fifth, Sixth };

// Tables count them from 1.
constexpr int idOf(CharaType chara) { return static_cast<int>(chara) + 1; }
constexpr CharaType charaOf(int id) { return static_cast<CharaType>(id - 1); }

// One of them, with what the next trip level asks for.
struct CharaDTO : PlayerCharaEntity {
    int nextLevelExp = 0;
    int maxLevel = 0;
};
