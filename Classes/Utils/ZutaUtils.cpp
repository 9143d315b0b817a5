#include "Utils/ZutaUtils.h"
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include "DataModel/Event/EventWordParamEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "Utils/MathUtil.h"
#include "engine/io/Files.h"
#include <map>

namespace ZutaUtils {

// ---- Items ----

namespace ItemUtil {

static constexpr Item items[] = {
    {"M", "お金", "円", "item_001.png", "item_login_01.png"},
    {"G", "ゴールドタンディコイン", "枚", "item_002.png", "item_login_02.png"},
    {"T", "タンディチケ", "枚", "item_003.png", "item_login_03.png"},
    {"SD", "銀のサイコロ", "個", "item_005.png", "item_login_05.png"},
    {"GD", "金のサイコロ", "個", "item_006.png", "item_login_06.png"},
    {"CH", "カジノチップ", "枚", "item_007.png", "item_login_07.png"},
    {"UFT", "ウルトラフィーバーチケ", "枚", "item_008.png", "item_login_08.png"},
    {"DD", "２倍サイコロ", "個", "item_009.png", "item_login_09.png"},
    {"OD", "ポコ丸のおでん", "個", "item_010.png", "item_login_10.png"},
    {"E", "", "枚", "", ""},
    {"CE", "", "枚", "", ""},
};

const Item& getItem(const std::string& code) {
    static constexpr Item other{"", "", "個", "", ""};
    for (const Item& item : items)
        if (code == item.code) return item;
    return other;
}

std::string getItemName(const std::string& code) {
    if (code != "E" && code != "CE") return getItem(code).name;
    EventWordParamEntity words;
    SqliteDAOTmpl<EventWordParamEntity>::getInstance()->getEntityDataById(1, words);
    return words.event_exchange_ticket_text;
}

std::string getItemUnit(const std::string& code) { return getItem(code).unit; }
std::string getItemImagePath(const std::string& code) { return getItem(code).image; }
std::string getLoginItemImagePath(const std::string& code) { return getItem(code).loginImage; }

std::string getBonusText(const std::string& code, int count, const std::string& name, bool plus) {
    const Item& item = getItem(code);
    std::string text = plus ? "+" : "";
    if (*item.name) return text + item.name + std::to_string(count) + item.unit;
    if (code == "F" || code == "B" || code == "P") return text + name + "1" + item.unit;
    if (code != "C") return text;
    CharaEntity wearer;
    SqliteDAOTmpl<CharaEntity>::getInstance()->getEntityDataById(count, wearer);
    return text + wearer.name + " " + name + "衣装1" + item.unit;
}

}  // namespace ItemUtil

// ---- Sound ----

void Sound::playBGM(const std::string& key, const std::string& otherwise) {
    static const std::map<std::string, std::string> music{
        {"bgm_sugoroku", ::Sound::roadMusic}, {"bgm_room", ::Sound::roomMusic},        {"bgm_quiz", ::Sound::quizMusic},
        {"bgm_casino", ::Sound::casinoMusic}, {"bgm_slot_fever", ::Sound::feverMusic}, {"bgm_boss", ::Sound::bossMusic},
        {"bgm_event", ::Sound::eventMusic},
    };
    auto piece = music.find(key);
    SoundManager::getInstance()->playBackgroundMusic(piece == music.end() ? otherwise : piece->second);
}

void Sound::playVoiceRandom(const std::vector<std::string>& voices) {
    if (voices.empty()) return;
    const std::string& voice = voices[PWUtils::MathUtil::getRandomInteger<std::size_t>(0, voices.size() - 1)];
    if (!voice.empty()) SoundManager::getInstance()->playVoice(voice);
}

// ---- Files ----

void Resource::addDefaultSearchPath(const std::string& root) {
    for (const char* folder : {"", "csb", "csb/velvetto_UI_top/res", "csb/velvetto_UI_top/res/images",
                               "csb/data_migration/res", "csb/data_migration/res/images", "tmp", "tmp/aa", "tmp/bb",
                               "tmp/cc", "tmp/dd", "material", "material/BG_ipad"})
        engine::addSearchPath(root + folder);
}

}  // namespace ZutaUtils
