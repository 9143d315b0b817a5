#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// A character's (1 to 6) variant of a layout: charaLayout("eve_chara", 3) is "eve_chara_03.csb". While she wears the
// open collaboration's clothes, it is that collaboration's variant.
std::string charaLayout(const std::string& kind, int charaId);

// A character's lines and voices; in collaboration clothes, those of her role.
CollaboCharaEntity charaLines(int charaId);
