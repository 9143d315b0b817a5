#include "Csb/ShopScene/CSPopupShopCList.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupShopCList::init() {
    BaseCsb::init();
    setSize(getCsb()->size());
    playAnimation(_pack.bonus ? "02" : "01");
    need<Text>(getCsb(), "//Text_amount")->setText(std::to_string(_pack.amount) + "枚");
    need<Text>(getCsb(), "//Text_bonus")->setText("おまけ＋" + std::to_string(_pack.bonus) + "枚");
    updatePrice(std::to_string(_pack.price));
    addButton(0, getCsb(), "//btn_buy_02", [this] {
        if (auto tapped = onTapPurchase) tapped();
    });
    return true;
}

void CSPopupShopCList::updatePrice(const std::string& price) {
    need<Text>(getCsb(), "//Text_price")->setText(price + "円");
}

void CSPopupShopCList::setHeap(int size) {
    need<Sprite>(getCsb(), "//coins")->setPicture("popup_coin_BG_" + std::to_string(size) + ".png");
}

bool CSPopupShopCListSale::init() {
    CSPopupShopCList::init();
    need<Text>(getCsb(), "//Text_compare")->setText(std::to_string(_comparePrice) + "円");
    return true;
}

bool CSPopupShopCListBonus::init() {
    constexpr float lineHeight = 46;
    BaseCsb::init();
    auto* ground = need(getCsb(), "BG");
    float extra = lineHeight * static_cast<float>(_items.size() - 1);
    ground->setSize({ground->size().width, ground->size().height + extra});
    Vec2 place{ground->size().width / 2, ground->size().height - getCsb()->size().height / 2};
    for (auto& item : _items) {
        auto* line = make<CSShopBonusItemText>(item);
        line->setPosition(place);
        ground->addChild(line);
        place.y -= lineHeight;
    }
    setSize({getCsb()->size().width, getCsb()->size().height + extra});
    return true;
}
