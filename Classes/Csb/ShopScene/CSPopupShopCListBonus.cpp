#include "Csb/ShopScene/CSPopupShopCListBonus.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"

using namespace engine;

// Lists the gifts that a campaign adds to a pack of coins. The layout has room for one, and each further one makes this
// part higher by a line.
bool CSPopupShopCListBonus::init() {
    constexpr float lineHeight = 46;
    BaseCsb::init();
    const float growth = lineHeight * static_cast<float>(_items.size() - 1);
    Node* background = need(getCsb(), "BG");
    const Size sizeForOneLine = background->size();
    background->setSize({sizeForOneLine.width, sizeForOneLine.height + growth});
    setSize({getCsb()->size().width, getCsb()->size().height + growth});

    // The last line is where a single one would be, and all others are above it. So the list begins higher by `growth`.
    Vec2 position{sizeForOneLine.width / 2, sizeForOneLine.height / 2 + growth};
    for (auto& item : _items) {
        auto* line = make<CSShopBonusItemText>(item);
        line->setPosition(position);
        background->addChild(line);
        position.y -= lineHeight;
    }
    return true;
}
