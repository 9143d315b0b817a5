#pragma once
#include "DataModel/Shop/BonusItemDTO.h"

// Finds items by the type and id that the master data uses for them.
namespace ZutaUtils::DataUtil {

// A room item (MO, for "make over"), and what the player owns of it. Blank for an unknown id.
MakeOverItemDTO getMOItem(MakeOverItemType type, int id);
MakeOverItemDTO getCurrent(const MakeOverItemDTO& item);  // reads the item again
// Whether the item exists, was not withdrawn, and can be shown by this version of the app. Otherwise it is neither sold
// nor given to the player, and copies that the player owns are hidden.
bool isAvailable(const MakeOverItemDTO& item);
// A prize is never marked as owned, in use, new or locked. It is empty if isAvailable() returns false for the item.
MakeOverItemDTO getPrize(MakeOverItemType type, int id);
// The reward with its name, such as "お金500円". The name is empty if the reward was withdrawn, or if this version of
// the app does not know it.
BonusItemDTO getBonusItem(const CommonItemEntity& item);

}  // namespace ZutaUtils::DataUtil
