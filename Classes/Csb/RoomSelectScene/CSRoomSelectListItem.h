#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BaseCsb.h"
#include "Module/UI/SimpleCsb.h"

// A room, shown as a door. It is open for the current room, has a heart while somebody visits, and may be locked, for
// sale, or not yet available. In a popup it has no buttons (isDisplayOnly).
class CSRoomSelectListItem : public BaseCsb {
public:
    explicit CSRoomSelectListItem(bool isDisplayOnly, engine::Node* drawn = nullptr)
        : BaseCsb("extension_room2.csb", drawn), _isDisplayOnly(isDisplayOnly) {}
    bool init() override;

    std::function<void(const RoomDTO&)> onTapRoom, onTapExtend, onTapLock, onTapName;
    void updateViewByDto(const RoomDTO& room);
    void updateVisitor();  // call this from time to time, as visitors come and go by themselves
    const RoomDTO& getRoom() const { return _room; }

private:
    void updateCoin();
    void updateDoor(bool isNewlyLocked);
    void showLock(bool isNewlyLocked);
    void showUnlockedDoor();

    bool _isDisplayOnly, _isShown = false, _hasVisitor = false;
    SimpleCsb* _price = nullptr;
    RoomDTO _room;
};
