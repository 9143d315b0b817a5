#include "Scene/Room/RoomSelectScene.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/RoomSelectScene/CSPopupRoomRename.h"
#include "Csb/RoomSelectScene/CSPopupRoomSelectGuidance.h"
#include "Csb/RoomSelectScene/CSPopupRoomSelectLock.h"
#include "Csb/RoomSelectScene/CSPopupRoomSelectPurchase.h"
#include "Csb/RoomSelectScene/CSPopupRoomSelectUnReleased.h"
#include "Csb/ShopScene/CSPopupPurchaseRoomExtend.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Scene/Room/RoomScene.h"
#include "SceneManager.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/ShopService.h"

using namespace engine;

static Scene* buildSelection(const SceneStackInfo& entry) {
    return make<RoomSelectScene>(entry.get<RoomSelectScene::Type>(0), entry.get<MakeOverItemDTO>(1));
}

static const SceneManager::Builder roomSelect(SceneType::RoomSelect, {.parameters = 1}, buildSelection);

void RoomSelectScene::initUI() {
    SceneWick::initUI();
    _rooms = make<CSRoomSelectScene>();
    _rooms->onTapBackBtn = [this] { moveToRoom(); };
    _rooms->onTapRoom = [this](const RoomDTO& room) { onTapRoom(room); };
    _rooms->onTapExtend = [this](const RoomDTO& room) { offerExtension(room); };
    _rooms->onTapLock = [this](const RoomDTO& room) { askToLock(room); };
    _rooms->onTapName = [this](const RoomDTO& room) { askForName(room); };
    // With the other types, the player has just got furniture or a wallpaper, and has to choose a room for it.
    if (_type != Type::Entering) _rooms->hideBackButton();
    addChild(_rooms);
}

void RoomSelectScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    if (rooms()->recordRoomListVisit()) showPopup(make<CSPopupRoomSelectGuidance>());
}

void RoomSelectScene::onResume() {
    SceneWick::onResume();
    _rooms->updateListView();  // visitors may have come or gone
}

void RoomSelectScene::showPopup(BasePopup* popup) {
    popup->setName("popup");
    if (!child("popup")) openPopup(this, popup, 1);
}

// ---- Entering ----

void RoomSelectScene::onTapRoom(const RoomDTO& room) {
    if (!room.isUnlocked) return showPopup(make<CSPopupRoomSelectUnReleased>(room));
    if (!room.isPurchased) return offerToBuyRoom(room);
    rooms()->enterRoom(room.id);
    moveToRoom();
}

void RoomSelectScene::moveToRoom() {
    using Start = RoomScene::StartType;
    if (_type == Type::Placing)
        return moveToNextSceneWithSceneStackInfo(RoomScene::at(Start::PlacementWithItem, _item));
    if (_type == Type::Wallpaper) rooms()->changeBg(player().current_room_id, _item.bg.id);
    moveToNextSceneWithSceneStackInfo(RoomScene::at(Start::Ordinary));
}

// ---- The rooms themselves ----

void RoomSelectScene::offerToBuyRoom(const RoomDTO& room) { showPopup(make<CSPopupRoomSelectPurchase>(room)); }

void RoomSelectScene::offerExtension(const RoomDTO& room) {
    if (!room.isPurchased || room.hasRoomExtended) return;
    auto* popup = make<CSPopupPurchaseRoomExtend>(room);
    popup->onPurchaseItem = [this, popup](const RoomDTO& room) { payExtension(room, popup); };
    showPopup(popup);
}

// The player pays for a larger room in tickets or, with too few of them, in coins, for which another popup asks.
// `offer`: the open popup, in which the player has agreed to the larger room.
void RoomSelectScene::payExtension(const RoomDTO& room, BasePopup* offer) {
    const bool isPaidInTickets = shop()->purchaseRoomExtendByTicket(room);  // takes the tickets if there are enough
    if (isPaidInTickets) {
        offer->hide([this] { _rooms->updateListView(); });
        return;
    }
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::RoomExtension, shop()->getExtensionPrice(room).coins);
    // Called when the player has confirmed. Despite its name, purchaseRoomExtendByCoin() takes no coins: it only tells
    // the popup what to buy, and the popup then has the server take them.
    popup->preparePurchase = [room] { return shop()->purchaseRoomExtendByCoin(room); };
    openPopup(offer, popup, offer->z());
}

// All visitors leave a locked room, and no others come.
void RoomSelectScene::askToLock(const RoomDTO& room) {
    if (!room.isPurchased) return;
    auto* popup = make<CSPopupRoomSelectLock>(room.isLocked);
    popup->onTapYes = [this, room] {
        if (room.isLocked)
            rooms()->unlockRoom(room.id);
        else
            rooms()->lockRoom(room.id);
        _rooms->updateListView();
    };
    showPopup(popup);
}

void RoomSelectScene::askForName(const RoomDTO& room) {
    if (!room.isPurchased) return;
    auto* popup = make<CSPopupRoomRename>(room.roomName);
    popup->onTapModify = [this, id = room.id](const std::string& name) {
        rooms()->changeRoomName(id, name);
        _rooms->updateListView();
    };
    showPopup(popup);
}
