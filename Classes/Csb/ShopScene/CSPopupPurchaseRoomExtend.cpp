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

// Offers to make one of the player's rooms wider, and shows its wallpaper.
bool CSPopupPurchaseRoomExtend::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* title = need<Text>(window, "Text_01");
    auto* description = need<Text>(window, "Text_02");
    title->setText(_room.extend_title);
    description->setText(_room.extend_comment);
    need(window, "node_icon_rarity")->setVisible(false);  // a room has no rarity
    showItem(window, ZutaUtils::DataUtil::getMOItem(MakeOverItemType::Bg, _room.bgId));
    addArrows(need(window, "clipping_2"));  // "clipping_2" holds the picture of the room
    addBuyButton(need(window, "node_btn_Description"));
    return true;
}

// The arrows tell the player that the room becomes wider.
void CSPopupPurchaseRoomExtend::addArrows(Node* frame) {
    constexpr float margin = 50;
    const float middle = frame->size().height / 2;
    auto* left = make<CSShopIconArrow>(CSShopIconArrow::Type::Left);
    auto* right = make<CSShopIconArrow>(CSShopIconArrow::Type::Right);
    left->setPosition({margin, middle});
    right->setPosition({frame->size().width - margin, middle});
    for (Node* arrow : {left, right}) frame->addChild(arrow, topmost);
}

void CSPopupPurchaseRoomExtend::addBuyButton(Node* layoutNode) {
    auto* buyButton = addPart<CSBtnDescription>(this, layoutNode, CSBtnDescription::Type::Buy);
    const Price price = shop()->getExtensionPrice(_room);
    if (price.isAffordableInTickets())
        buyButton->setNeedTicketCount(price.tickets);
    else
        buyButton->setCoinPrice(price.coins);
    buyButton->onTap = [this] { notify(onPurchaseItem, _room); };
    buyButton->show();
}

static bool isExtended(int roomId) {
    const PlayerRoomEntity* room = game()->_playerRoomList.find(roomId);
    return room && room->hasRoomExtended;
}

// A payment that was completed late may have extended the room.
void CSPopupPurchaseRoomExtend::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::updateCoinCount, [this] {
        if (isExtended(_room.id)) hide();
    });
}

void CSPopupPurchaseRoomExtend::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
}
