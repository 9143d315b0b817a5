#include "Csb/RoomSelectScene/CSPopupRoomSelectPurchase.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/RoomSelectScene/CSRoomSelectListItem.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupRoomSelectPurchase::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    need<Text>(window, "Text_01")->setText(_room.add_title);
    need<Text>(window, "Text_02")->setText(_room.add_comment);
    auto* door = addPart<CSRoomSelectListItem>(this, need(window, "clipping/node_extension_room"),
                                               /*isDisplayOnly=*/true);
    door->updateViewByDto(_room);

    // The layout has two buttons side by side. This popup needs only one, in the middle.
    need(window, "node_btn_gacha_2")->setVisible(false);
    Node* buttonNode = need(window, "node_btn_gacha_1");
    buttonNode->setX(window->size().width / 2);
    _button = addPart<CSBtnGacha>(this, buttonNode);
    _button->onTap = [this] { onTapPurchase(); };
    updatePrice();
    return true;
}

void CSPopupRoomSelectPurchase::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] {
        const bool isForSale = shop()->purchaseRoom(_room).has_value();
        if (!isForSale) return hide();
        updatePrice();
    });
}

// Shows how much of the price each kind of coins pays, once their counts are known.
void CSPopupRoomSelectPurchase::updatePrice() {
    if (coins()->isCoinCountCached()) {
        _button->setBtnType(CSBtnGacha::BtnType::Pay);
        _button->setAddupSalePrice(_room.add_coin);
    } else {
        _button->setBtnType(CSBtnGacha::BtnType::Buy);
        _button->setSalePrice(_room.add_coin);
    }
}

void CSPopupRoomSelectPurchase::onTapPurchase() {
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::Room, _room.add_coin);
    popup->prepare = [room = _room] { return shop()->purchaseRoom(room); };
    openPopup(this, popup, z());
}
