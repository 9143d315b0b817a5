#include "Csb/Common/Game/CSIconRarity.h"

void CSIconRarity::setRarity(int rarity) {
    bool known = rarity >= 0 && rarity <= 3;
    getCsb()->setVisible(known);
    if (known) gotoStartFrameAndPause("0" + std::to_string(rarity + 1));
}
