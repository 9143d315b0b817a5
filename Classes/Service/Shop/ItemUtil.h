#pragma once
#include <string>

// The names and pictures of goods. `code` names a kind of goods, as in Goods.cpp.
namespace ZutaUtils::ItemUtil {

std::string getItemName(std::string_view code);
std::string getItemUnit(std::string_view code);
std::string getItemImagePath(std::string_view code);
std::string getLoginItemImagePath(std::string_view code);
// Describes a reward, such as "お金500円". Room items and clothes need their `name`. For clothes, `count` is the id of
// the character who wears them.
std::string getBonusText(std::string_view code, int count, const std::string& name, bool plus);

}  // namespace ZutaUtils::ItemUtil
