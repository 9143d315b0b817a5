#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "engine/io/Files.h"
#include "engine/ui/Button.h"

using namespace engine;

bool CSRoomSelectListItem::init() {
    BaseCsb::init();
    _priceOrButtons = addPart<SimpleCsb>(this, need(getCsb(), "node_extension_coin"), "extension_coin2.csb");
    if (_isDisplayOnly) return true;  // in a popup, the door has no buttons
    // The layout has a button for each state of the door.
    for (const char* door : {"//btn_Door1", "//btn_Door2", "//btn_Door3"})
        addButton(door, [this] { notify(onTapRoom, _room); });
    for (const char* name : {"//btn_rename", "//RoomNameBG"}) addButton(name, [this] { notify(onTapName, _room); });
    // An extended room is twice as wide, and a locked one lets no visitors in.
    addButton("//btn_extension", [this] { notify(onTapExtend, _room); });
    addButton("//btn_extension_key", [this] { notify(onTapLock, _room); });
    return true;
}

// Shows the room's current state on its door. Called when the door is created, and when the room has changed.
void CSRoomSelectListItem::updateViewByDto(const RoomDTO& room) {
    // When the player locks a room, an animation locks its door. It also plays when the door of a locked room appears,
    // as `_room` is still empty at the first call.
    const bool wasLocked = _room.isLocked;
    _room = room;
    need<Text>(getCsb(), "Text_01")->setText(room.roomName);
    setDoorPictures();
    updateCoin();
    const bool isNewlyLocked = room.isLocked && !wasLocked;
    updateDoor(isNewlyLocked);
}

void CSRoomSelectListItem::setDoorPictures() {
    const std::string door = "room/door_" + std::to_string(_room.id);
    const bool hasOwnDoor = fileExists(door + ".png");
    if (!hasOwnDoor) return;
    need<Button>(getCsb(), "btn_Door1")->setPictures(door + "_open.png");
    need<Button>(getCsb(), "btn_Door2")->setPictures(door + ".png");
}

void CSRoomSelectListItem::updateVisitorHeart() {
    const bool hasChanged = _hasVisitor != rooms()->hasVisitCharaInStay(_room.id);
    if (hasChanged) updateDoor(/*isNewlyLocked=*/false);
}

// Below the door is the room's price or, if the player owns the room, the buttons to extend and to lock it.
void CSRoomSelectListItem::updateCoin() {
    constexpr const char* price = "01";
    constexpr const char* extendAndLock = "02";
    constexpr const char* nothing = "03";
    constexpr const char* onlyLock = "04";

    if (_isDisplayOnly)
        _priceOrButtons->gotoEndFrameAndPause(nothing);
    else if (!_room.isPurchased)
        _priceOrButtons->gotoEndFrameAndPause(price);
    else
        _priceOrButtons->gotoEndFrameAndPause(_room.hasRoomExtended ? onlyLock : extendAndLock);
    need<Text>(_priceOrButtons->getCsb(), "Text_01")->setText(std::to_string(_room.add_coin));
}

static constexpr const char* openDoorLook = "01";
static constexpr const char* closedDoorLook = "02";

// The door shows whether the player can buy the room, owns it, or has locked it to keep visitors out.
void CSRoomSelectListItem::updateDoor(bool isNewlyLocked) {
    constexpr const char* unavailable = "03";
    constexpr const char* forSale = "04";

    _hasVisitor = rooms()->hasVisitCharaInStay(_room.id);  // then showUnlockedDoor() adds a heart
    if (_isDisplayOnly) {
        gotoEndFrameAndPause(closedDoorLook);
        need(getCsb(), "btn_rename")->setVisible(false);
    } else if (!_room.isUnlocked) {  // not for sale yet
        gotoEndFrameAndPause(unavailable);
    } else if (!_room.isPurchased) {
        gotoEndFrameAndPause(forSale);
    } else if (_room.isLocked) {  // by the player
        showLockedDoor(isNewlyLocked);
    } else {
        showUnlockedDoor();
    }
}

void CSRoomSelectListItem::showLockedDoor(bool isNewlyLocked) {
    constexpr const char* lock = "05_close";
    if (isNewlyLocked)
        playAnimation(lock);
    else
        gotoEndFrameAndPause(lock);
}

void CSRoomSelectListItem::showUnlockedDoor() {
    const bool isCurrentRoom = _room.id == player().current_room_id;
    const std::string door = isCurrentRoom ? openDoorLook : closedDoorLook;
    if (_hasVisitor)
        loopAnimation(door + "_come");
    else
        gotoEndFrameAndPause(door);
}
