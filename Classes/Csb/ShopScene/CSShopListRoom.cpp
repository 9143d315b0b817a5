#include "Csb/ShopScene/CSShopListRoom.h"
#include "Csb/ShopScene/CSShopIconArrow.h"
#include "Service/Shop/Price.h"
#include "engine/ui/Text.h"

using namespace engine;

// A row of the shop that offers to make a room wider. Two arrows illustrate this.
bool CSShopListRoom::init() {
    constexpr Size rowSize{640, 300};
    constexpr Vec2 layoutPosition{320, 220};
    BaseCsb::init();
    setSize(rowSize);
    getCsb()->setPosition(layoutPosition);
    need<Text>(getCsb(), "Text_01")->setText("お部屋拡張");
    addPart<CSShopIconArrow>(this, need(getCsb(), "icon_arrow_01"), CSShopIconArrow::Type::Left);
    addPart<CSShopIconArrow>(this, need(getCsb(), "icon_arrow_02"), CSShopIconArrow::Type::Right);
    need<Widget>(getCsb(), "collision")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase == TouchPhase::Ended) notify(onTouchItem);
    });
    return true;
}

void CSShopListRoom::setPrice(int tickets) {
    _price = tickets;
    need<Text>(getCsb(), "money_node/Text_02")->setText(std::to_string(tickets));
    activatePriceIfPossible();
}

void CSShopListRoom::activatePriceIfPossible() {
    constexpr int dimmed = 76;
    need(getCsb(), "money_node")->setOpacity(Price{_price}.isAffordableInTickets() ? 255 : dimmed);
}
