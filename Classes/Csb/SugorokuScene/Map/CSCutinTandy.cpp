#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"
#include "Sounds.h"

void CSCutinTandy::doChangeMapAnimation(Ended covered, Ended ended) {
    sounds()->playEffect(Sound::gateIn);
    play(std::move(covered), std::move(ended));
}

// Waits one frame, since the frame in which a board is built is long and would skip part of the animation.
void CSCutinTandy::open(Ended opened) {
    fireAfterFrameCount(0, [this, opened = std::move(opened)] {
        sounds()->playEffect(Sound::gateOut);
        CSCutin::open(opened);
    });
}
