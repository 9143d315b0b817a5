#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// charaLayout("eve_chara", 3) is "eve_chara_03.csb". A character in the clothes of a collaborating brand plays one of
// the brand's roles, and has another layout.
std::string charaLayout(const std::string& kind, int charaId);

// The character's texts and voices. In the clothes of a collaborating brand, it speaks as one of the brand's roles.
CollaboCharaEntity charaLines(int charaId);
