#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "engine/ui/Widget.h"

using namespace engine;

bool CSRoomCharaCom::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    for (const char* part : {"room_chara_mireen_1/collision", "text_ef"})
        need<Widget>(getCsb(), part)->onTouch([this](Widget*, TouchPhase) { notify(std::exchange(onTouched, {})); });
    return true;
}

void CSRoomCharaCom::show() {
    if (getCsb()->isVisible()) return;
    getCsb()->setVisible(true);
    playAnimation("in", false, [this] { playAnimation("wait", true); });
}

void CSRoomCharaCom::hide() {
    if (getCsb()->isVisible()) playAnimation("out", false, [this] { getCsb()->setVisible(false); });
}
