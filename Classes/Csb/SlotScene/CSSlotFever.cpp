#include "Csb/SlotScene/CSSlotFever.h"

void CSSlotFever::startFeverEffect(Ended gone) {
    playAnimation("show", false, [this, gone = std::move(gone)] {
        playAnimation("start", false, [this, gone] { leave("hide", gone); });
    });
}
