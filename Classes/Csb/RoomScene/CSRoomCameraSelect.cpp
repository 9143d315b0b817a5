#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "engine/draw/View.h"

using namespace engine;

bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    addButton("//btn_select", [this] {
        // The layouts are designed for a screen that is 640 wide. On a wider one, they stand in the middle.
        constexpr float designWidth = 640;
        const float leftMargin = (viewSize().width - designWidth) / 2;
        notify(onSelect, toWorld({}) - Vec2{leftMargin, 0});
    });
    getButton("//btn_select")->setSwallowingTouches(false);
    loopAnimation("wait");
    setUpdating(true);
    return true;
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
