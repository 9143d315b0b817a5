#pragma once
#include <string>

// The names and pictures of goods, by their item codes.
namespace ZutaUtils::ItemUtil {

std::string getItemName(const std::string& code);
std::string getItemUnit(const std::string& code);
std::string getItemImagePath(const std::string& code);
std::string getLoginItemImagePath(const std::string& code);
// "お金500円". `name` is that of a room item or of clothes; for clothes, `count` is the character who wears them.
std::string getBonusText(const std::string& code, int count, const std::string& name, bool plus);

}  // namespace ZutaUtils::ItemUtil
