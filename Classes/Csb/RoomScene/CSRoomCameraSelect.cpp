#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "engine/draw/View.h"

using namespace engine;

// A tap reports where the mark is, since the frame for the photo opens there.
bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    addButton("//btn_select", [this] {
        // The frame's position counts from the left edge of the layouts. They are 640 wide, and on a wider screen there
        // is a margin on both sides.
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
