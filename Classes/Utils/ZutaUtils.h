#pragma once
#include <string>
#include <vector>

namespace ZutaUtils {

namespace Sound {
// `key`: the music's name in the master data, such as "bgm_room". `fallback`: the file to play for an unknown key.
void playBGM(const std::string& key, const std::string& fallback);
void playVoiceRandom(const std::vector<std::string>& voices);
}  // namespace Sound

namespace Resource {
// Lets the game find the files in the folders below `root` by their names alone. `root` is "" or ends in "/".
void addDefaultSearchPath(const std::string& root);
}  // namespace Resource

}  // namespace ZutaUtils
