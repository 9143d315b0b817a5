#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"
#include "Sounds.h"

void CSCutinTandy::doChangeMapAnimation(std::function<void()> onCovered, std::function<void()> onEnded) {
    sounds()->playEffect(Sound::gateIn);
    play(std::move(onCovered), std::move(onEnded));
}

// Called when the new board has been built. That has made the frame long, and an animation that began in it would skip
// its first pictures. So this one begins in the next frame.
void CSCutinTandy::uncover(std::function<void()> onUncovered) {
    constexpr int nextFrame = 0;
    fireAfterFrameCount(nextFrame, [this, onUncovered = std::move(onUncovered)] {
        sounds()->playEffect(Sound::gateOut);
        CSCutin::uncover(onUncovered);
    });
}
