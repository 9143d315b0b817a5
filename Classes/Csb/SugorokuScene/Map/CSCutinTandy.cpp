#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"
#include "Sounds.h"

void CSCutinTandy::doChangeMapAnimation(std::function<void()> onCovered, std::function<void()> onEnded) {
    sounds()->playEffect(Sound::gateIn);
    play(std::move(onCovered), std::move(onEnded));
}

// The animation starts in the next frame. Building the new board has made this frame long, and the animation would skip
// its first pictures.
void CSCutinTandy::uncover(std::function<void()> onUncovered) {
    constexpr int nextFrame = 0;
    fireAfterFrameCount(nextFrame, [this, onUncovered = std::move(onUncovered)] {
        sounds()->playEffect(Sound::gateOut);
        CSCutin::uncover(onUncovered);
    });
}
