#include "Csb/RoomSelectScene/CSPopupRoomSelectPurchase.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"
#include "engine/ui/Text.h"

using namespace engine;

// Offers the player another room. Shows its door, its description, and a button with the price.
bool CSPopupRoomSelectPurchase::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* title = need<Text>(window, "Text_01");
    auto* description = need<Text>(window, "Text_02");
    title->setText(_room.add_title);
    description->setText(_room.add_comment);
    auto* door = addPart<CSRoomSelectListItem>(this, need(window, "clipping/node_extension_room"),
                                               /*isDisplayOnly=*/true);
    door->updateViewByDto(_room);
    addPriceButton();
    return true;
}

// The layout has two buttons side by side, but this popup needs only one.
void CSPopupRoomSelectPurchase::addPriceButton() {
    Node* window = need(getCsb(), "Goal_popup_BG");
    need(window, "node_btn_gacha_2")->setVisible(false);
    Node* buttonNode = need(window, "node_btn_gacha_1");
    buttonNode->setX(window->size().width / 2);
    _priceButton = addPart<CSBtnGacha>(this, buttonNode);
    _priceButton->onTap = [this] { onTapPurchase(); };
    updatePrice();
}

void CSPopupRoomSelectPurchase::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] { onCoinCountChanged(); });
}

void CSPopupRoomSelectPurchase::onCoinCountChanged() {
    const bool isOwned = game()->_playerRoomList.has(_room.id);
    if (isOwned)
        hide();
    else
        updatePrice();
}

// The player has free and paid coins. When the server has told how many, the button shows how many of each kind the
// room costs. Until then, it shows the price as one number.
void CSPopupRoomSelectPurchase::updatePrice() {
    if (coins()->isCoinCountCached()) {
        _priceButton->setBtnType(CSBtnGacha::BtnType::Pay);  // has room for two numbers
        _priceButton->setAddupSalePrice(_room.add_coin);
    } else {
        _priceButton->setBtnType(CSBtnGacha::BtnType::Buy);  // has room for one number
        _priceButton->setSalePrice(_room.add_coin);
    }
}

void CSPopupRoomSelectPurchase::onTapPurchase() {
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::Room, _room.add_coin);
    popup->preparePurchase = [room = _room] { return shop()->purchaseRoom(room); };
    openPopup(this, popup, z());
}
