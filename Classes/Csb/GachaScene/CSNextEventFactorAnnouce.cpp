#include "Csb/GachaScene/CSNextEventFactorAnnouce.h"
#include "Csb/GachaScene/RarityDigit.h"
#include "engine/base/Log.h"
#include "engine/ui/Text.h"

using namespace engine;

// Says which of the gacha's furniture will help the player in the next event: all pieces of this rarity or higher.
bool CSNextEventFactorAnnouce::init() {
    BaseCsb::init();
    const std::optional<std::string> stars = rarityDigit(_rarity);
    const bool isValid = stars.has_value();
    if (!isValid) logError("A gacha promises a bonus from the rarity %d on, which there is not", _rarity);
    getCsb()->setVisible(isValid);  // hides the notice if the master data name a rarity that does not exist
    need<Text>(getCsb(), "//Text_03")->setText(stars.value_or("") + "以上の限定家具には");
    return true;
}
