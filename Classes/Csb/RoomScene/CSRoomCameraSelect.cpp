#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "engine/draw/View.h"

using namespace engine;

// A mark above a visitor who can be photographed. A tap reports where the mark is, since the frame for the photo opens
// there.
bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    auto reportPosition = [this] {
        // The layouts are 640 wide. On a wider screen, there is a margin on both sides. The frame's position counts
        // from the left edge of its layout, and so does not include the margin.
        constexpr float layoutWidth = 640;
        const float leftMargin = (viewSize().width - layoutWidth) / 2;
        const Vec2 positionOnScreen = toWorld({});
        notify(onSelect, positionOnScreen - Vec2{leftMargin, 0});
    };
    addButton("//btn_select", reportPosition);
    getButton("//btn_select")->setSwallowingTouches(false);
    loopAnimation("wait");
    setUpdating(true);  // update() keeps the mark's size while the player zooms
    return true;
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
