#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace ZutaUtils::ItemUtil;

static bool hasName(const BonusItemDTO& item) { return *Goods::of(item.item_type).name; }

// Stories and what belongs to an event get no text.
static std::string wordsFor(const BonusItemDTO& item) {
    if (!hasName(item) && !item.isThing()) return "";
    return getBonusText(item.item_type, item.item_type == GoodsCode::clothes ? item.clothes.chara_id : item.param,
                        item.displayName, true);
}

bool CSShopBonusItemText::init() {
    BaseCsb::init();
    auto* text = need<Text>(getCsb(), "Text_01");
    auto* icon = need<Sprite>(getCsb(), "item");
    text->setText(wordsFor(_item) + _praise);
    if (hasName(_item)) icon->setPicture(getLoginItemImagePath(_item.item_type));
    icon->setVisible(!_item.isThing() && _item.item_type != GoodsCode::story);

    // Icon and text stand side by side, centred on the origin.
    float iconWidth = icon->isVisible() ? icon->boundingBox().width : 0;
    icon->setX(-text->size().width / 2);
    text->setX(iconWidth / 2);
    return true;
}
