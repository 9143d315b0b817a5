#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// The layout of that kind for a character (1 to 6): charaLayout("eve_chara", 3) is "eve_chara_03.csb". A collaboration
// with another brand has its own layouts. They are used while it is open and the character wears its clothes.
std::string charaLayout(const std::string& kind, int charaId);

// A character's texts and voices. In the clothes of an open collaboration, these are those of the role.
CollaboCharaEntity charaLines(int charaId);
