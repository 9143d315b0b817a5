#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// A room, shown as a door. The door of the current room is open, a heart means that somebody visits, and other rooms
// may be locked, for sale, or not yet available. In a popup, the door has no buttons (`isDisplayOnly`).
class CSRoomSelectListItem : public BaseCsb {
public:
    explicit CSRoomSelectListItem(bool isDisplayOnly, engine::Node* layoutNode = nullptr)
        : BaseCsb("extension_room2.csb", layoutNode), _isDisplayOnly(isDisplayOnly) {}
    bool init() override;

    // Called when the player wants to enter the room, to make it wider, to lock or unlock it, or to rename it.
    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;
    void updateViewByDto(const RoomDTO& room);  // shows the door and the buttons of this room
    void updateVisitorHeart();                  // shows a heart while somebody visits the room; call this every second
    const RoomDTO& getRoom() const { return _room; }  // returns the room of this door

private:
    void setDoorPictures();  // shows this room's own door, if there are pictures of it
    void updateCoin();       // shows what is below the door: the price, or the buttons
    // `isNewlyLocked`: whether to play the animation that locks the door.
    void updateDoor(bool isNewlyLocked);  // shows the state of the room by its door
    void showLockedDoor(bool isNewlyLocked);
    void showUnlockedDoor();  // shows the door, with a heart if somebody visits the room

    bool _isDisplayOnly;  // true in a popup: the door is only a picture
    bool _hasVisitor = false;
    SimpleCsb* _priceOrButtons = nullptr;
    RoomDTO _room;
};
