#include "Csb/RoomScene/CSIconRecording.h"

bool CSIconRecording::init() {
    BaseCsb::init();
    setAnimationVisible(false);
    return true;
}

void CSIconRecording::setAnimationVisible(bool visible) {
    if (visible)
        loopAnimation("wait");
    else
        stopAnimation();
    getCsb()->setVisible(visible);
}
