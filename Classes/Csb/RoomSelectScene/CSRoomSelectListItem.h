#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// A room, shown as a door. The door of the current room is open, a heart means that somebody visits, and other rooms
// may be locked, for sale, or not yet available. In a popup the door has no buttons (isDisplayOnly).
class CSRoomSelectListItem : public BaseCsb {
public:
    explicit CSRoomSelectListItem(bool isDisplayOnly, engine::Node* layoutNode = nullptr)
        : BaseCsb("extension_room2.csb", layoutNode), _isDisplayOnly(isDisplayOnly) {}
    bool init() override;

    // Called when the player wants to enter the room, make it wider, lock or unlock it, or rename it.
    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;
    void updateViewByDto(const RoomDTO& room);  // shows this room's door and buttons
    void updateVisitorHeart();                  // call this from time to time: visitors come by themselves
    const RoomDTO& getRoom() const { return _room; }

private:
    void setDoorPictures();
    void updateCoin();                        // shows the price or the buttons below the door
    void updateDoor(bool isNewlyLocked);      // animates the lock when it has just been closed
    void showLockedDoor(bool isNewlyLocked);  // animates the lock when it has just been closed
    void showUnlockedDoor();

    bool _isDisplayOnly;
    bool _isShown = false;  // since the first updateViewByDto()
    bool _hasVisitor = false;
    SimpleCsb* _belowDoor = nullptr;
    RoomDTO _room;
};
