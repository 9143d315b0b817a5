#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// A room's door. That of the current room is open, a heart means that somebody visits, and others may be locked, for
// sale, or not yet available. In a popup, it has no buttons (`isDisplayOnly`).
class CSRoomSelectListItem : public BaseCsb {
public:
    explicit CSRoomSelectListItem(bool isDisplayOnly, engine::Node* layoutNode = nullptr)
        : BaseCsb("extension_room2.csb", layoutNode), _isDisplayOnly(isDisplayOnly) {}
    bool init() override;

    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;
    void updateViewByDto(const RoomDTO& room);
    void updateVisitorHeart();  // call this every second
    const RoomDTO& getRoom() const { return _room; }

private:
    void setDoorPictures();
    void updateCoin();
    void updateDoor(bool isNewlyLocked);
    void showLockedDoor(bool isNewlyLocked);
    void showUnlockedDoor();

    bool _isDisplayOnly;
    bool _hasVisitor = false;
    SimpleCsb* _priceOrButtons = nullptr;
    RoomDTO _room;
};
