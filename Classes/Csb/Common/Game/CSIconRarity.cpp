#include "Csb/Common/Game/CSIconRarity.h"
#include "Utils/StringUtil.h"

void CSIconRarity::setRarity(int rarity) {
    const bool isKnown = rarity >= 0 && rarity <= 3;
    getCsb()->setVisible(isKnown);
    if (isKnown) gotoStartFrameAndPause(PWUtils::StringUtil::padded(rarity + 1, 2));
}
