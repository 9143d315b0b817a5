#pragma once
#include "DataModel/Shop/BonusItemDTO.h"

// Looks up the items that lists and rewards name by a kind and a number.
namespace ZutaUtils::DataUtil {

// A room item with the player's copies of it; an empty one when there is none with this id.
MakeOverItemDTO getMOItem(MakeOverItemType type, int id);
MakeOverItemDTO getCurrent(const MakeOverItemDTO& item);  // the same one, with the copies of now
// Whether the item exists and this app can show it. If not, it is not sold or given, and owned copies are hidden.
bool isThere(const MakeOverItemDTO& item);
// Shown the same way whether or not the player owns the item; an empty one when it is not there.
MakeOverItemDTO getPrize(MakeOverItemType type, int id);
// What a code and its number stand for, with its name: "お金500円". What is not there has no name.
BonusItemDTO getBonusItem(const CommonItemEntity& item);

}  // namespace ZutaUtils::DataUtil
