#include "Csb/Common/Game/CSSwitchTandy.h"

using namespace engine;

bool CSSwitchTandy::init() {
    BaseCsb::init();
    gotoEndFrameAndPause(*_value ? "on" : "off");
    addButton("//btn_01", [this] {
        *_value = !*_value;
        playAnimation(*_value ? "on" : "off");
    });
    return true;
}
