#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"
#include "Sounds.h"

void CSCutinTandy::doChangeMapAnimation(std::function<void()> onCovered, std::function<void()> onEnded) {
    sounds()->playEffect(Sound::gateIn);
    play(std::move(onCovered), std::move(onEnded));
}

// Building the new board has taken long. An animation that began in the same frame would skip its first pictures, to
// make up for the time.
void CSCutinTandy::uncover(std::function<void()> onUncovered) {
    constexpr int nextFrame = 0;
    fireAfterFrameCount(nextFrame, [this, onUncovered = std::move(onUncovered)] {
        sounds()->playEffect(Sound::gateOut);
        CSCutin::uncover(onUncovered);
    });
}
