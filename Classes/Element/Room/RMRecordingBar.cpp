#include "Element/Room/RMRecordingBar.h"

using namespace engine;

bool RMRecordingBar::init() {
    BaseCsb::init();
    need(getCsb(), "BG_color")->setColor({25, 97, 178});
    need(getCsb(), "bar_color")->setColor({178, 200, 225});
    setPercent(0);
    return true;
}

void RMRecordingBar::setPercent(float part) { need(getCsb(), "bar_color")->setScale(part, 1); }
