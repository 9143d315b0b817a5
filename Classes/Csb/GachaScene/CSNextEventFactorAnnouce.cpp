#include "Csb/GachaScene/CSNextEventFactorAnnouce.h"
#include "Csb/GachaScene/RarityDigit.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSNextEventFactorAnnouce::init() {
    BaseCsb::init();
    auto stars = rarityDigit(_rarity);
    if (!stars) logError("A gacha promises a bonus from the rarity %d on, which there is not", _rarity);
    getCsb()->setVisible(stars.has_value());
    need<Text>(getCsb(), "//Text_03")->setText(stars.value_or("") + "以上の限定家具には");
    return true;
}
