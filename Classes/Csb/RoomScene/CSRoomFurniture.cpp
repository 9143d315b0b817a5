#include "Csb/RoomScene/CSRoomFurniture.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"

using namespace engine;

// Called again after each drag, which may have changed the number of unused copies.
void CSRoomFurniture::setDTO(const MakeOverItemDTO& item) {
    constexpr int frameOfAvailable = 5, frameOfUsed = 105;
    CSMakeOverItem::setDTO(item);
    const int unusedCount = rooms()->getUnsedCount(item);
    setCount(unusedCount);
    _isDragEnabled = unusedCount > 0;
    gotoFrameAndPause(_isDragEnabled ? frameOfAvailable : frameOfUsed);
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

// The player drags an item upwards, out of the drawer and into the room.
void CSRoomFurniture::onTouchEvent(Widget* collision, TouchPhase phase) {
    constexpr float minDistance = 50;
    if (phase != TouchPhase::Moved) {
        CSMakeOverItem::onTouchEvent(collision, phase);
        return;
    }
    const float distanceUp = collision->touchLocation().y - collision->touchStart().y;
    const bool isDraggedOut = _isDragEnabled && distanceUp > minDistance;
    // While an item is being dragged, the receiver ignores further calls.
    if (isDraggedOut) notify(onDrag, getDTO(), *collision->touch());
}
