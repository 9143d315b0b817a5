#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include <string>

// `code` names a kind of goods, as in Goods.cpp.
namespace ZutaUtils::ItemUtil {

std::string getItemName(std::string_view code);
std::string getItemUnit(std::string_view code);  // the Japanese counter word, such as "枚"
std::string getItemImagePath(std::string_view code);
std::string getLoginItemImagePath(std::string_view code);
// Such as "お金500円" or, with `plus`, "+お金500円".
std::string getBonusText(const BonusItemDTO& reward, bool plus);

}  // namespace ZutaUtils::ItemUtil
