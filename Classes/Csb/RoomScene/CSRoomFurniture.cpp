#include "Csb/RoomScene/CSRoomFurniture.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"

using namespace engine;

// Shows the item, and how many copies the player can still place. Without such copies, the cell looks used up.
void CSRoomFurniture::setDTO(const MakeOverItemDTO& item) {
    constexpr int frameOfAvailable = 5, frameOfUsed = 105;  // these frames show the cell as available or as used up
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

// Called for each touch on an item in the drawer. A finger that has moved up far enough drags the item out.
void CSRoomFurniture::onTouchEvent(Widget* collision, TouchPhase phase) {
    constexpr float minDistance = 50;
    if (phase != TouchPhase::Moved) {
        CSMakeOverItem::onTouchEvent(collision, phase);
        return;
    }
    const float distanceUp = collision->touchLocation().y - collision->touchStart().y;
    const bool isDraggedOut = _isDragEnabled && distanceUp > minDistance;
    // Each further movement of the finger calls onDrag again. These calls do nothing while an item is being dragged.
    if (isDraggedOut) notify(onDrag, getDTO(), *collision->touch());
}
