#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// `charaId`: 1 to 6. charaLayout("eve_chara", 3) is "eve_chara_03.csb". During a collaboration with another brand, a
// character in the brand's clothes plays a role from the brand, and has another layout.
std::string charaLayout(const std::string& kind, int charaId);

// The texts and voices of the character, or of the role that the character plays in a collaboration.
CollaboCharaEntity charaLines(int charaId);
