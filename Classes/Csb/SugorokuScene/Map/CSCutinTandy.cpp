#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"
#include "Sounds.h"

void CSCutinTandy::doChangeMapAnimation(Ended covered, Ended ended) {
    sounds()->playEffect(Sound::gateIn);
    play(std::move(covered), std::move(ended));
}

// Waits for the next frame: the one in which a board is built takes long, and would skip the animation's beginning.
void CSCutinTandy::open(Ended opened) {
    fireAfterFrameCount(0, [this, opened = std::move(opened)] {
        sounds()->playEffect(Sound::gateOut);
        CSCutin::open(opened);
    });
}
