#pragma once
#include <string>

// The names and pictures of goods, by their item codes.
namespace ZutaUtils::ItemUtil {

std::string getItemName(std::string_view code);
std::string getItemUnit(std::string_view code);
std::string getItemImagePath(std::string_view code);
std::string getLoginItemImagePath(std::string_view code);
// "お金500円". `name` is that of a room item or of clothes; for clothes, `count` is the character who wears them.
std::string getBonusText(std::string_view code, int count, const std::string& name, bool plus);

}  // namespace ZutaUtils::ItemUtil
