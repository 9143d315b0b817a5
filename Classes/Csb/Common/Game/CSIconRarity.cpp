#include "Csb/Common/Game/CSIconRarity.h"
#include "Utils/StringUtil.h"

void CSIconRarity::setRarity(int rarity) {
    bool known = rarity >= 0 && rarity <= 3;
    getCsb()->setVisible(known);
    if (known) gotoStartFrameAndPause(PWUtils::StringUtil::padded(rarity + 1, 2));
}
