#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "engine/io/Files.h"
#include "engine/ui/Button.h"

using namespace engine;

bool CSRoomSelectListItem::init() {
    BaseCsb::init();
    _price = addPart<SimpleCsb>(this, need(getCsb(), "node_extension_coin"), "extension_coin2.csb");
    if (_isDisplayOnly) return true;
    using Tapped = std::function<void(const RoomDTO&)> CSRoomSelectListItem::*;
    constexpr struct {
        const char* path;
        Tapped tapped;
    } buttons[] = {
        {"//btn_Door1", &CSRoomSelectListItem::onTapRoom},  {"//btn_Door2", &CSRoomSelectListItem::onTapRoom},
        {"//btn_Door3", &CSRoomSelectListItem::onTapRoom},  {"//btn_extension", &CSRoomSelectListItem::onTapExtend},
        {"//btn_rename", &CSRoomSelectListItem::onTapName}, {"//btn_extension_key", &CSRoomSelectListItem::onTapLock},
        {"//RoomNameBG", &CSRoomSelectListItem::onTapName},
    };
    for (auto& [path, tapped] : buttons) addButton(path, [this, tapped = tapped] { notify(this->*tapped, _room); });
    return true;
}

void CSRoomSelectListItem::updateViewByDto(const RoomDTO& room) {
    bool isNewlyLocked = room.isLocked && !(_isShown && _room.isLocked);
    _room = room;
    need<Text>(getCsb(), "Text_01")->setText(room.roomName);
    if (std::string door = "room/door_" + std::to_string(room.id); fileExists(door + ".png")) {
        need<Button>(getCsb(), "btn_Door1")->setPictures(door + "_open.png");
        need<Button>(getCsb(), "btn_Door2")->setPictures(door + ".png");
    }
    updateCoin();
    updateDoor(isNewlyLocked);
    _isShown = true;
}

void CSRoomSelectListItem::updateVisitor() {
    if (_hasVisitor != rooms()->hasVisitCharaInStay(_room.id)) updateDoor(false);
}

void CSRoomSelectListItem::updateCoin() {
    _price->gotoEndFrameAndPause(_isDisplayOnly          ? "03"
                                 : !_room.isPurchased    ? "01"
                                 : _room.hasRoomExtended ? "04"
                                                         : "02");
    need<Text>(_price->getCsb(), "Text_01")->setText(std::to_string(_room.add_coin));
}

void CSRoomSelectListItem::updateDoor(bool isNewlyLocked) {
    _hasVisitor = rooms()->hasVisitCharaInStay(_room.id);
    if (_isDisplayOnly) {
        gotoEndFrameAndPause("02");
        return need(getCsb(), "btn_rename")->setVisible(false);
    }
    if (!_room.isUnlocked) return gotoEndFrameAndPause("03");
    if (!_room.isPurchased) return gotoEndFrameAndPause("04");
    if (_room.isLocked) return isNewlyLocked ? playAnimation("05_close") : gotoEndFrameAndPause("05_close");
    std::string look = _room.id == player().current_room_id ? "01" : "02";
    if (_hasVisitor)
        playAnimation(look + "_come", true);
    else
        gotoEndFrameAndPause(look);
}
