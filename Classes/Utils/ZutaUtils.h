#pragma once
#include <string>
#include <vector>

// Helpers that only this game needs: for its music and voices, and for the folders of its files.
namespace ZutaUtils {

namespace Sound {
void playBGM(const std::string& key, const std::string& fallback);  // a key such as "bgm_room", or else this file
void playVoiceRandom(const std::vector<std::string>& voices);       // plays one of them
}  // namespace Sound

namespace Resource {
void addDefaultSearchPath(const std::string& root);  // `root` is "" or ends in "/"
}

}  // namespace ZutaUtils
