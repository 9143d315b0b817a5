#pragma once
#include "DataModel/Shop/BonusItemDTO.h"

// Looks up the items that lists and rewards name by a kind and a number.
namespace ZutaUtils::DataUtil {

// A room item with the player's copies of it; an empty one when there is none with this id.
MakeOverItemDTO getMOItem(MakeOverItemType type, int id);
MakeOverItemDTO getCurrent(const MakeOverItemDTO& item);  // the same one, with the copies of now
MakeOverItemDTO getPrize(MakeOverItemType type, int id);  // shown the same way whether or not the player owns the item
// What a code and its number stand for, with its name: "お金500円".
BonusItemDTO getBonusItem(const CommonItemEntity& item);

}  // namespace ZutaUtils::DataUtil
