#include "Csb/RoomScene/CSRoomCameraSelect.h"

using namespace engine;

// A tap on this mark opens a frame for a photo of the visitor below.
bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    addButton("//btn_select", [this] { notify(onSelect, toWorld(Vec2{})); });
    getButton("//btn_select")->setSwallowingTouches(false);  // the room gets them, too
    loopAnimation("wait");
    setUpdating(true);  // update() keeps the mark's size while the player zooms
    return true;
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
