#include "Csb/GachaScene/CSNextEventFactorAnnouce.h"
#include "Csb/GachaScene/RarityDigit.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"

using namespace engine;

// Tells the player which furniture of a gacha will bring a bonus in the next event: that with at least this many stars.
bool CSNextEventFactorAnnouce::init() {
    BaseCsb::init();
    const std::optional<std::string> stars = rarityDigit(_rarity);
    if (!stars) {
        logError("A gacha promises a bonus from the rarity %d on, which there is not", _rarity);
        getCsb()->setVisible(false);
        return true;
    }
    auto* condition = need<Text>(getCsb(), "//Text_03");
    condition->setText(*stars + "以上の限定家具には");  // "limited furniture with three or more stars"
    return true;
}
