#pragma once
#include "DataModel/Event/CollaboCharaEntity.h"

// Each traveller (1 to 6) has a layout of each kind: charaLayout("eve_chara", 3) is "eve_chara_03.csb". During a
// collaboration with another brand, a traveller in the brand's clothes has a special layout.
std::string charaLayout(const std::string& kind, int charaId);

// What a traveller says, as texts and voices. In the clothes of an open collaboration, the traveller plays a role, and
// this returns what the role says.
CollaboCharaEntity charaLines(int charaId);
