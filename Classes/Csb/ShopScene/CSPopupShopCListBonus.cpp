#include "Csb/ShopScene/CSPopupShopCListBonus.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"

using namespace engine;

// The layout has room for one bonus. Each further one adds a line.
bool CSPopupShopCListBonus::init() {
    constexpr float lineHeight = 46;
    BaseCsb::init();
    const float growth = lineHeight * static_cast<float>(_items.size() - 1);
    Node* background = need(getCsb(), "BG");
    const Size sizeForOneLine = background->size();
    background->setSize({sizeForOneLine.width, sizeForOneLine.height + growth});
    setSize({getCsb()->size().width, getCsb()->size().height + growth});

    // The first line is at the top, and so by `growth` higher than a single one would be.
    Vec2 position{sizeForOneLine.width / 2, sizeForOneLine.height / 2 + growth};
    for (auto& item : _items) {
        auto* line = make<CSShopBonusItemText>(item);
        line->setPosition(position);
        background->addChild(line);
        position.y -= lineHeight;
    }
    return true;
}
