#include "Csb/ShopScene/CSShopItem.h"
#include "Csb/Common/Room/CSFurnitureCount.h"
#include "DataModel/Shop/GoodsCode.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows an offer of the item shop: the goods, their amount, and the price in coins. A popup that sells the offer shows
// the price elsewhere.
bool CSShopItem::init() {
    BaseCsb::init();
    constexpr const char *withoutPrice = "02", *withPrice = "01";  // the names of animations
    playAnimation(_isInPopup ? withoutPrice : withPrice);
    Node* all = need(getCsb(), "angle/all");  // holds all parts of the offer
    auto* collision = need<Widget>(all, "collision");
    collision->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) notify(onTapPanel);
    });
    need(all, "new")->setVisible(false);  // the item shop never marks its offers as new
    need(all, "icon_sale")->setVisible(_offer.detail.is_discount);
    need<Text>(all, "icon2/Text_01")->setText(std::to_string(_offer.detail.cost));
    showAmount(need(all, "node_interior_Text"));
    const std::string picture = ZutaUtils::ItemUtil::getItemImagePath(_offer.code);
    if (!picture.empty()) need<Sprite>(collision, "IMG")->setPicture(picture);
    return true;
}

void CSShopItem::showAmount(Node* layoutNode) {
    auto* count = addPart<CSFurnitureCount>(this, layoutNode);
    if (_offer.code == GoodsCode::money)
        count->setMoney(_offer.detail.amount);
    else
        count->setCount(_offer.detail.amount);
}
