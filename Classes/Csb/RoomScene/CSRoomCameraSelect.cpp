#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "engine/draw/View.h"

using namespace engine;

bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    addButton("//btn_select", [this] {
        constexpr float designWidth = 640;
        notify(onSelect, toWorld({}) - Vec2{(viewSize().width - designWidth) / 2, 0});
    });
    getButton("//btn_select")->setSwallowingTouches(false);
    playAnimation("wait", true);
    setUpdating(true);
    return true;
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
