#include "Csb/RoomScene/CSRoomFurniture.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"

using namespace engine;

void CSRoomFurniture::setDTO(const MakeOverItemDTO& item) {
    constexpr int ready = 5, used = 105;
    CSMakeOverItem::setDTO(item);
    int count = rooms()->getUnsedCount(item);
    setCount(count);
    _isDragEnabled = count > 0;
    gotoFrameAndPause(_isDragEnabled ? ready : used);
}

void CSRoomFurniture::playListInAnimation() { playAnimation(_isDragEnabled ? "Get_in" : "NotGet_in"); }

void CSRoomFurniture::showDeployMask(bool isPlaceable) {
    constexpr int translucent = 200;
    constexpr Color white, red{255, 0, 0};
    getCsb()->setOpacity(translucent);
    getCsb()->setColor(isPlaceable ? white : red);
}

void CSRoomFurniture::hideDeployMask() {
    getCsb()->setOpacity(255);
    getCsb()->setColor({});
}

void CSRoomFurniture::onTouchEvent(Widget* collision, TouchPhase phase) {
    constexpr float flick = 50;
    if (phase != TouchPhase::Moved) return CSMakeOverItem::onTouchEvent(collision, phase);
    float lifted = collision->touchLocation().y - collision->touchStart().y;
    if (lifted > flick && _isDragEnabled && onDrag) onDrag(getDTO(), collision->touchLocation());
}
