#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// The layout of that kind for a character, 1 to 6: charaLayout("eve_chara", 3) is "eve_chara_03.csb". While she wears
// the clothes of the open collaboration, it has one of its own.
std::string charaLayout(const std::string& kind, int charaId);

// What she says, and the voices that go with it; in those clothes, the lines of that role.
CollaboCharaEntity charaLines(int charaId);
