#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "SoundManager.h"

void CSCutinTandy::play(Ended covered, Ended ended) {
    SoundManager::getInstance()->playEffect("51b68c6250cad18626c3bf6bea5b0067737ea648.png");
    CSCutin::play(std::move(covered), std::move(ended));
}

// A frame later: the one in which a board is built is long.
void CSCutinTandy::open(Ended opened) {
    fireAfterFrameCount(0, [this, opened = std::move(opened)] {
        SoundManager::getInstance()->playEffect("27e07c19daf80e07d08fa10815f39896e2cf6532.png");
        CSCutin::open(opened);
    });
}
