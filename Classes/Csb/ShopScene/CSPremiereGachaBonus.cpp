#include "Csb/ShopScene/CSPremiereGachaBonus.h"
#include "Csb/ShopScene/CSShopBonusItemText.h"

using namespace engine;

bool CSPremiereGachaBonus::init() {
    constexpr float lineHeight = 46;
    BaseCsb::init();
    Node* column = need(getCsb(), "shop_gacha_list3_10");
    float y = 0;
    for (const BonusItemDTO& item : _items) {
        auto* line = make<CSShopBonusItemText>(item);
        line->setY(y);
        column->addChild(line);
        y -= lineHeight;
    }

    // The layout has room for one line. Each further line makes this part higher, and the first line moves up.
    const float growth = lineHeight * (static_cast<float>(_items.size()) - 1);
    column->setY(column->position().y + growth);
    for (Node* part : {getCsb(), need(getCsb(), "BG")})
        part->setSize({part->size().width, part->size().height + growth});
    return true;
}
