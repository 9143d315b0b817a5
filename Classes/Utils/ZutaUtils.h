#pragma once
#include <string>
#include <vector>

// Functions that play the game's music and voices, and that find its files.
namespace ZutaUtils {

namespace Sound {
// `key` is the music's name in the master data, such as "bgm_room". If it is unknown, plays the file `fallback`.
void playBGM(const std::string& key, const std::string& fallback);
void playVoiceRandom(const std::vector<std::string>& voices);
}  // namespace Sound

namespace Resource {
// Lets the game find its files by their names alone, in all folders below `root`, which is "" or ends in "/".
void addDefaultSearchPath(const std::string& root);
}  // namespace Resource

}  // namespace ZutaUtils
