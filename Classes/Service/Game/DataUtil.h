#pragma once
#include "DataModel/Shop/BonusItemDTO.h"

namespace ZutaUtils::DataUtil {

// A room item (MO, for "make over"), and what the player owns of it. Blank for an unknown id.
MakeOverItemDTO getMOItem(MakeOverItemType type, int id);
MakeOverItemDTO getCurrent(const MakeOverItemDTO& item);  // reads the item again
// False if the item was withdrawn, or needs a newer app: it is neither sold nor given, and the player's copies are
// hidden.
bool isAvailable(const MakeOverItemDTO& item);
// Never marked as owned, in use, new or locked. Blank unless isAvailable().
MakeOverItemDTO getPrize(MakeOverItemType type, int id);
// With a name such as "お金500円", or no name if the reward was withdrawn or needs a newer app.
BonusItemDTO getBonusItem(const CommonItemEntity& item);

}  // namespace ZutaUtils::DataUtil
