#pragma once
#include "DataModel/Shop/BonusItemDTO.h"

// Finds items by the type and id that the master data uses for them.
namespace ZutaUtils::DataUtil {

// Returns a room item (MO, for "make over"), and what the player owns of it. Blank for an unknown id.
MakeOverItemDTO getMOItem(MakeOverItemType type, int id);
MakeOverItemDTO getCurrent(const MakeOverItemDTO& item);  // reads the item again, with what the player owns now
// Whether the item exists, and this version of the app has its files. Otherwise it is neither sold nor given to the
// player, and copies that the player owns are hidden.
bool isAvailable(const MakeOverItemDTO& item);
// Returns a room item that is shown as a prize. A prize is never marked as owned, in use, new or locked. Returns an
// empty MakeOverItemDTO if isAvailable() returns false for the item.
MakeOverItemDTO getPrize(MakeOverItemType type, int id);
// Returns a reward with its name, such as "お金500円". The name is empty if the reward was withdrawn, or if this
// version of the app does not know it.
BonusItemDTO getBonusItem(const CommonItemEntity& item);

}  // namespace ZutaUtils::DataUtil
