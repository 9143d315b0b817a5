#include "Csb/ShopScene/CSPopupShopItem.h"
#include "Csb/Common/Game/CSLoadingCircle.h"
#include "Csb/Common/Shop/CSPopupCoinUse.h"
#include "Csb/Common/Shop/OwnedText.h"
#include "Csb/ShopScene/CSShopItem.h"
#include "GameManager.h"
#include "Service/Shop/ShopService.h"
#include "engine/scene/Scene.h"

using namespace engine;

bool CSPopupShopItem::init() {
    BasePopup::init();
    Node* window = need(getCsb(), "Goal_popup_BG");
    auto* name = need<Text>(window, "Text_01");
    auto* description = need<Text>(window, "Text_02");
    auto* price = need<Text>(window, "icon2/Text_01");
    name->setText(_offer.name);
    description->setText(_offer.description);
    price->setText(std::to_string(_offer.detail.cost));

    const bool isMoney = _offer.code == GoodsCode::money;
    if (isMoney) need<Text>(window, "Text")->setText("所持金");  // writes "your money" instead of "number owned"
    auto* ownedCount = need<Text>(window, "Text_03");
    showOwnedCount(ownedCount, Goods::of(_offer.code));
    addPart<CSShopItem>(this, need(window, "node_shop_item"), _offer);
    showPlayersCoins(need(window, "node_coin"));
    return true;
}

void CSPopupShopItem::showPlayersCoins(Node* coins) {
    const bool isInShop = !_stage;
    coins->setVisible(!isInShop);  // the shop's header has them already
    if (!isInShop) addChild(make<CSCoinCounts>(coins, *_stage, CSLoadingCircle::create(this)));
}

void CSPopupShopItem::addBtnEvent() {
    addButton("//btn_close", [this] { hide(); });
    addButton("//btn_buy", [this] { onTapPurchase(); });
}

void CSPopupShopItem::onTapPurchase() {
    auto* popup = make<CSPopupCoinUse>(CSPopupCoinUse::Type::ShopItem, _offer.detail.cost);
    popup->preparePurchase = [offer = _offer] { return shop()->purchaseShopItem(offer); };
    openPopup(this, popup, z());
}

void CSPopupShopItem::hide(std::function<void()> hidden) {
    BasePopup::hide([this, hidden] {
        notify(onClose);
        if (hidden) hidden();
    });
}
