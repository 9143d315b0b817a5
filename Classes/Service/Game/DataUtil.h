#pragma once
#include "DataModel/Shop/BonusItemDTO.h"

// Finds the things that lists and rewards name by a kind and a number.
namespace ZutaUtils::DataUtil {

// A thing for a room with what the player has of it; an empty one when there is none with this id.
MakeOverItemDTO getMOItem(MakeOverItemType type, int id);
// What a code and its number stand for, with its name: "お金500円".
BonusItemDTO getBonusItem(const CommonItemEntity& item);

}  // namespace ZutaUtils::DataUtil
