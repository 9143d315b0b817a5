#include "Csb/RoomScene/CSRoomCameraSelect.h"

using namespace engine;

bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    // A tap opens a frame at this place, to photograph the visitor who is there.
    addButton("//btn_select", [this] { notify(onSelect, toWorld(Vec2{})); });
    getButton("//btn_select")->setSwallowingTouches(false);  // the room gets them, too
    loopAnimation("wait");
    setUpdating(true);
    return true;
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
