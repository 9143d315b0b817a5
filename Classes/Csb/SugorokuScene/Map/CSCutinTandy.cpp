#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"
#include "Sounds.h"

void CSCutinTandy::doChangeMapAnimation(std::function<void()> onCovered, std::function<void()> onEnded) {
    sounds()->playEffect(Sound::gateIn);
    play(std::move(onCovered), std::move(onEnded));
}

// Waits a frame, as building the board took long: the animation would skip its first pictures.
void CSCutinTandy::uncover(std::function<void()> onUncovered) {
    constexpr int nextFrame = 0;
    fireAfterFrameCount(nextFrame, [this, onUncovered = std::move(onUncovered)] {
        sounds()->playEffect(Sound::gateOut);
        CSCutin::uncover(onUncovered);
    });
}
