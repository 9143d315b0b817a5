#include "Csb/ShopScene/CSPopupShopCListBonus.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"

using namespace engine;

bool CSPopupShopCListBonus::init() {
    constexpr float lineHeight = 46;
    BaseCsb::init();
    auto* ground = need(getCsb(), "BG");
    float extra = lineHeight * static_cast<float>(_items.size() - 1);
    ground->setSize({ground->size().width, ground->size().height + extra});
    Vec2 place{ground->size().width / 2, (ground->size().height + extra) / 2};
    for (auto& item : _items) {
        auto* line = make<CSShopBonusItemText>(item);
        line->setPosition(place);
        ground->addChild(line);
        place.y -= lineHeight;
    }
    setSize({getCsb()->size().width, getCsb()->size().height + extra});
    return true;
}
