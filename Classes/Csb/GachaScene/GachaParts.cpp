#include "Csb/GachaScene/GachaParts.h"
#include "engine/ui/Text.h"

using namespace engine;

static std::string stars(int rarity) { return "★" + std::to_string(rarity + 1); }

bool CSGacha10BonusBalloon::init() {
    BaseCsb::init();
    std::string what = _bonus.scope_of_items == 1 ? "イベント家具" : "家具";
    need<Text>(getCsb(), "//Text_02")
        ->setText(stars(_bonus.target_rarity) + what + std::to_string(_bonus.target_count) + "個確定!");
    return true;
}

bool CSNextEventFactorAnnouce::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "//Text_03")->setText(stars(_rarity) + "以上の限定家具には");
    return true;
}
