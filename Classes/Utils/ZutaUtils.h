#pragma once
#include <string>
#include <vector>

// The game's own vocabulary: what rewards are called, which music belongs to a key, how tall a character is.
namespace ZutaUtils {

// Rewards travel as short codes, in the gift box as in login bonuses and event rewards.
namespace ItemUtil {

// What a code grants. Items for a room, clothes and stories are named by their own rows instead.
struct Item {
    const char* code;
    const char* name;
    const char* unit;
    const char* image;
    const char* loginImage;
};
const Item& getItem(const std::string& code);  // an unknown code has neither name nor picture

std::string getItemName(const std::string& code);
std::string getItemUnit(const std::string& code);
std::string getItemImagePath(const std::string& code);
std::string getLoginItemImagePath(const std::string& code);
// "お金500円". `name` is that of a room item or of clothes; for clothes, `count` is the character who wears them.
std::string getBonusText(const std::string& code, int count, const std::string& name, bool plus);

}  // namespace ItemUtil

namespace Sound {
void playBGM(const std::string& key, const std::string& otherwise);
void playVoiceRandom(const std::vector<std::string>& voices);
}  // namespace Sound

namespace Resource {
void addDefaultSearchPath(const std::string& root);  // "" or a folder with its "/"
}

}  // namespace ZutaUtils
