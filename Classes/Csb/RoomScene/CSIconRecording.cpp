#include "Csb/RoomScene/CSIconRecording.h"

bool CSIconRecording::init() {
    BaseCsb::init();
    setAnimationVisible(false);
    return true;
}

void CSIconRecording::setAnimationVisible(bool visible) {
    if (visible)
        playAnimation("wait", /*loop=*/true);
    else
        stopAnimation();
    getCsb()->setVisible(visible);
}
