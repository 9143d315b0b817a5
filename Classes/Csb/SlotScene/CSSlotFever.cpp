#include "Csb/SlotScene/CSSlotFever.h"

void CSSlotFever::startFeverEffect(std::function<void()> onGone) {
    auto hide = [this, onGone = std::move(onGone)] { leave("hide", onGone); };
    playAnimation("show", [this, hide] { playAnimation("start", hide); });
}
