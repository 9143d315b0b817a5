#include "Csb/RoomScene/CSIconRecording.h"

bool CSIconRecording::init() {
    BaseCsb::init();
    setAnimationVisible(false);
    return true;
}

void CSIconRecording::setAnimationVisible(bool visible) {
    if (visible)
        playAnimation("wait", true);
    else
        stopAnimation();
    getCsb()->setVisible(visible);
}
