#include "Utils/ZutaUtils.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "engine/io/Files.h"
#include <map>

namespace SoundFile = ::Sound;  // ::Sound has the names of the files; below, ZutaUtils::Sound hides it

namespace ZutaUtils {

// ---- Sound ----

void Sound::playBGM(const std::string& key, const std::string& fallback) {
    static const std::map<std::string, std::string> musicByKey{
        {"bgm_sugoroku", SoundFile::roadMusic},    {"bgm_room", SoundFile::roomMusic},
        {"bgm_quiz", SoundFile::quizMusic},        {"bgm_casino", SoundFile::casinoMusic},
        {"bgm_slot_fever", SoundFile::feverMusic}, {"bgm_boss", SoundFile::bossMusic},
        {"bgm_event", SoundFile::eventMusic},
    };
    const auto music = musicByKey.find(key);
    sounds()->playBackgroundMusic(music == musicByKey.end() ? fallback : music->second);
}

void Sound::playVoiceRandom(const std::vector<std::string>& voices) {
    if (voices.empty()) return;
    const std::string& voice = voices[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, voices.size() - 1)];
    sounds()->playVoice(voice);
}

// ---- Files ----

void Resource::addDefaultSearchPath(const std::string& root) {
    for (const char* folder : {"", "csb", "csb/velvetto_UI_top/res", "csb/velvetto_UI_top/res/images",
                               "csb/data_migration/res", "csb/data_migration/res/images", "tmp", "tmp/aa", "tmp/bb",
                               "tmp/cc", "tmp/dd", "material", "material/BG_ipad"})
        engine::addSearchPath(root + folder);
}

}  // namespace ZutaUtils
