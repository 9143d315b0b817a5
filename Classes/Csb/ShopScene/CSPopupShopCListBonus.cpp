#include "Csb/ShopScene/CSPopupShopCListBonus.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"

using namespace engine;

// Writes one line for each bonus that a campaign adds to a pack of coins.
bool CSPopupShopCListBonus::init() {
    constexpr float lineHeight = 46;
    BaseCsb::init();
    // The layout has room for one line, so each further line makes this part higher.
    const float growth = lineHeight * static_cast<float>(_items.size() - 1);
    Node* background = need(getCsb(), "BG");
    background->setSize({background->size().width, background->size().height + growth});
    setSize({getCsb()->size().width, getCsb()->size().height + growth});

    Vec2 position{background->size().width / 2, (background->size().height + growth) / 2};
    for (auto& item : _items) {
        auto* line = make<CSShopBonusItemText>(item);
        line->setPosition(position);
        background->addChild(line);
        position.y -= lineHeight;
    }
    return true;
}
