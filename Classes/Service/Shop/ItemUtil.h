#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include <string>

// The names and pictures of goods. `code` names a kind of goods, as in Goods.cpp.
namespace ZutaUtils::ItemUtil {

std::string getItemName(std::string_view code);            // returns the name that the player sees
std::string getItemUnit(std::string_view code);            // returns the Japanese counter word, such as "枚"
std::string getItemImagePath(std::string_view code);       // returns the picture of the goods
std::string getLoginItemImagePath(std::string_view code);  // returns the picture for the login bonus
// Describes a reward, such as "お金500円". With `plus`, the text begins with "+".
std::string getBonusText(const BonusItemDTO& reward, bool plus);

}  // namespace ZutaUtils::ItemUtil
