#pragma once

enum class CharaType { First = 0, Second, Third, Fourth, Fifth, Sixth };

// The tables number the characters from 1.
constexpr int idOf(CharaType chara) { return static_cast<int>(chara) + 1; }
constexpr CharaType charaOf(int id) { return static_cast<CharaType>(id - 1); }
