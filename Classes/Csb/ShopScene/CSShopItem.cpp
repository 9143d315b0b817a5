#include "Csb/ShopScene/CSShopItem.h"
#include "Csb/Common/Room/CSFurnitureCount.h"
#include "DataModel/Shop/GoodsCode.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSShopItem::init() {
    BaseCsb::init();
    playAnimation(_isInPopup ? "02" : "01");
    Node* all = need(getCsb(), "angle/all");
    auto* collision = need<Widget>(all, "collision");
    collision->onTouch([this](Widget*, TouchPhase phase) {
        if (phase != TouchPhase::Ended) return;
        notify(onTapPanel);
    });
    need(all, "new")->setVisible(false);
    need(all, "icon_sale")->setVisible(_offer.detail.is_discount);
    need<Text>(all, "icon2/Text_01")->setText(std::to_string(_offer.detail.cost));
    auto* count = addPart<CSFurnitureCount>(this, need(all, "node_interior_Text"));
    if (_offer.code == GoodsCode::money)
        count->setMoney(_offer.detail.amount);
    else
        count->setCount(_offer.detail.amount);
    if (std::string picture = ZutaUtils::ItemUtil::getItemImagePath(_offer.code); !picture.empty())
        need<Sprite>(collision, "IMG")->setPicture(picture);
    return true;
}
