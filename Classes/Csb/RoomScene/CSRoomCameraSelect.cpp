#include "Csb/RoomScene/CSRoomCameraSelect.h"
#include "engine/draw/View.h"

using namespace engine;

// A mark above a visitor who can be photographed. A tap on the mark chooses this visitor.
bool CSRoomCameraSelect::init() {
    BaseCsb::init();
    addButton("//btn_select", [this] { reportPosition(); });
    getButton("//btn_select")->setSwallowingTouches(false);  // lets the room behind get the touches, too
    loopAnimation("wait");
    setUpdating(true);  // lets update() keep the mark's size while the player zooms
    return true;
}

// Called for a tap on the mark. Reports where the mark is, since the frame for the photo opens there. The frame belongs
// to a layout that is 640 wide. On a wider screen, there is a margin on both sides of the layout. So the reported
// position counts from the left edge of the layout.
void CSRoomCameraSelect::reportPosition() {
    constexpr float layoutWidth = 640;
    const float leftMargin = (viewSize().width - layoutWidth) / 2;
    const Vec2 positionOnScreen = toWorld({});
    notify(onSelect, positionOnScreen - Vec2{leftMargin, 0});
}

void CSRoomCameraSelect::update(float) {
    const float zoom = toWorld().d;
    need(getCsb(), "mark")->setScale(1 / zoom);
}
