#include "Csb/Common/Game/CSSwitchTandy.h"

using namespace engine;

// Shows whether the setting is on. Each tap changes the setting.
bool CSSwitchTandy::init() {
    BaseCsb::init();
    gotoEndFrameAndPause(*_value ? "on" : "off");
    addButton("//btn_01", [this] {
        *_value = !*_value;
        playAnimation(*_value ? "on" : "off");
    });
    return true;
}
