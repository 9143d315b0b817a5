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

    // Each is called for one wish of the player: to enter the room, make it wider, lock or unlock it, or rename it.
    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;
    void updateViewByDto(const RoomDTO& room);  // shows the door and the buttons of this room
    void updateVisitorHeart();                  // shows a heart while somebody visits the room; call this every second
    const RoomDTO& getRoom() const { return _room; }

private:
    void setDoorPictures();
    void updateCoin();                        // shows what is below the door: the price, or the buttons
    void updateDoor(bool isNewlyLocked);      // true: an animation locks the door
    void showLockedDoor(bool isNewlyLocked);  // true: an animation locks the door
    void showUnlockedDoor();

    bool _isDisplayOnly;
    bool _isShown = false;  // true after the first call of updateViewByDto()
    bool _hasVisitor = false;
    SimpleCsb* _priceOrButtons = nullptr;
    RoomDTO _room;
};
