#include "Csb/GachaScene/CSNextEventFactorAnnouce.h"
#include "Csb/GachaScene/RarityDigit.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"

using namespace engine;

// Says from how many stars on the furniture will bring a bonus in the next event.
bool CSNextEventFactorAnnouce::init() {
    BaseCsb::init();
    const std::optional<std::string> stars = rarityDigit(_rarity);
    const bool isValid = stars.has_value();
    if (!isValid) logError("A gacha promises a bonus from the rarity %d on, which there is not", _rarity);
    getCsb()->setVisible(isValid);
    need<Text>(getCsb(), "//Text_03")->setText(stars.value_or("") + "以上の限定家具には");
    return true;
}
