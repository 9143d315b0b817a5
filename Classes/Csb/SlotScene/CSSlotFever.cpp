#include "Csb/SlotScene/CSSlotFever.h"

void CSSlotFever::startFeverEffect(Ended gone) {
    auto hide = [this, gone = std::move(gone)] { leave("hide", gone); };
    playAnimation("show", false, [this, hide] { playAnimation("start", false, hide); });
}
