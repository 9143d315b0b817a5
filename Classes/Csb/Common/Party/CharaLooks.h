#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// Returns the layout file of this kind for a character (1 to 6): charaLayout("eve_chara", 3) is "eve_chara_03.csb".
// During a collaboration with another brand, a character in the brand's clothes has a special layout.
std::string charaLayout(const std::string& kind, int charaId);

// Returns what a character says, as texts and voices. During a collaboration with another brand, a character in the
// brand's clothes plays a role from the brand, and says what that role says.
CollaboCharaEntity charaLines(int charaId);
