#include "Csb/ShopScene/CSPopupPurchaseRoomExtend.h"
#include "Csb/Common/Game/CSBtnDescription.h"
#include "Csb/Common/Room/ItemShowcase.h"
#include "Csb/ShopScene/CSShopIconArrow.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Game/DataUtil.h"
#include "Service/Shop/ShopService.h"
#include "engine/ui/Text.h"

using namespace engine;

// Offers to make the room wider. Shows its wallpaper between two arrows that point outwards, and the price: in tickets
// if the player has enough of them, otherwise in coins.
bool CSPopupPurchaseRoomExtend::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* title = need<Text>(window, "Text_01");
    auto* description = need<Text>(window, "Text_02");
    title->setText(_room.extend_title);
    description->setText(_room.extend_comment);
    need(window, "node_icon_rarity")->setVisible(false);  // a room has no rarity
    showItem(window, ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Bg, _room.bgId));

    Node* frame = need(window, "clipping_2");
    auto addArrow = [frame](CSShopIconArrow::Type type, float x) {
        auto* arrow = make<CSShopIconArrow>(type);
        arrow->setPosition({x, frame->size().height / 2});
        frame->addChild(arrow, topmost);
    };
    constexpr float margin = 50;
    addArrow(CSShopIconArrow::Type::Left, margin);
    addArrow(CSShopIconArrow::Type::Right, frame->size().width - margin);

    auto* buttons = addPart<CSBtnDescription>(this, need(window, "node_btn_Description"), CSBtnDescription::Type::Buy);
    const Price price = shop()->getExtensionPrice(_room);
    if (price.isPayableInTickets())
        buttons->setNeedTicketCount(price.tickets);
    else
        buttons->setNeedCoinCount(price.coins);
    buttons->onTap = [this] { notify(onPurchaseItem, _room); };
    buttons->show();
    return true;
}

// A payment may be completed while this popup is open. Then there is nothing left to buy, and it closes.
void CSPopupPurchaseRoomExtend::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] {
        // This call only prepares a purchase: it returns none when the room has already been extended.
        const bool isForSale = shop()->purchaseRoomExtendByCoin(_room).has_value();
        if (!isForSale) hide();
    });
}

void CSPopupPurchaseRoomExtend::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
