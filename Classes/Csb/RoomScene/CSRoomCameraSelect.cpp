#include "Csb/RoomScene/CSRoomCameraSelect.h"

using namespace engine;

// A mark above a visitor who can be photographed. A tap on the mark chooses this visitor.
bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    // Passes the mark's position, where the frame for the photo will open.
    addButton("//btn_select", [this] { notify(onSelect, toWorld(Vec2{})); });
    getButton("//btn_select")->setSwallowingTouches(false);  // lets the room behind get the touches, too
    loopAnimation("wait");
    setUpdating(true);  // lets update() keep the mark's size while the player zooms
    return true;
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
