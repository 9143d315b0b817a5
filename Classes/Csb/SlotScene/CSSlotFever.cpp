#include "Csb/SlotScene/CSSlotFever.h"

void CSSlotFever::startFeverEffect() {
    auto leave = [this] { playAnimation("hide", false, [this] { removeFromParent(); }); };
    playAnimation("show", false, [this, leave] { playAnimation("start", false, leave); });
}
