#pragma once
#include <string>
#include <vector>

// Helpers that are specific to this game: the music for a key, and the folders in which files are looked for.
namespace ZutaUtils {

namespace Sound {
void playBGM(const std::string& key, const std::string& otherwise);
void playVoiceRandom(const std::vector<std::string>& voices);
}  // namespace Sound

namespace Resource {
void addDefaultSearchPath(const std::string& root);  // "" or a folder with its "/"
}

}  // namespace ZutaUtils
