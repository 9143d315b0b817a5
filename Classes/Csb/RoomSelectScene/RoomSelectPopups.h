#pragma once
#include "Csb/EventScene/CSPopupRename.h"
#include "DataModel/RoomDTO.h"

// What the player is asked and told at the doors of the rooms.

// Offers a room for coins.
class CSPopupRoomSelectPurchase : public BasePopup {
public:
    explicit CSPopupRoomSelectPurchase(const RoomDTO& room) : BasePopup("popup_shop_Gacha.csb"), _room(room) {}
    bool init() override;
    std::function<void()> onPurchased;

protected:
    void addBtnEvent() override;

private:
    void onTapPurchase();

    RoomDTO _room;
};

// Tells when a room can be had.
class CSPopupRoomSelectUnReleased : public BasePopup {
public:
    explicit CSPopupRoomSelectUnReleased(const RoomDTO& room) : BasePopup("popup_extension.csb"), _room(room) {}
    bool init() override;

protected:
    void addBtnEvent() override;

private:
    RoomDTO _room;
};

// Asks whether to lock a room, which sends its visitors home, or to unlock it.
class CSPopupRoomSelectLock : public BasePopup {
public:
    explicit CSPopupRoomSelectLock(bool isLocked) : BasePopup("popup_extension_close.csb"), _isLocked(isLocked) {}
    bool init() override;
    std::function<void()> onTapYes;

protected:
    void addBtnEvent() override;

private:
    bool _isLocked;
};

// Explains the rooms, once.
class CSPopupRoomSelectGuidance : public BasePopup {
public:
    CSPopupRoomSelectGuidance() : BasePopup("popup_extension_neme.csb") {}

protected:
    void addBtnEvent() override;
};

// Names a room.
class CSPopupRoomRename : public CSPopupRename {
public:
    using CSPopupRename::CSPopupRename;
    bool init() override;
};
