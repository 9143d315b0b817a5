#include "Csb/RoomScene/CSRoomCharaCom.h"
#include "engine/ui/Widget.h"

using namespace engine;

bool CSRoomCharaCom::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    auto handleTouch = [this](Widget*, TouchPhase) {
        const auto callback = std::exchange(onTouched, nullptr);
        notify(callback);
    };
    for (const char* part : {"room_chara_mireen_1/collision", "text_ef"})
        need<Widget>(getCsb(), part)->onTouch(handleTouch);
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
