#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Utils/ZutaUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace ZutaUtils;

bool CSShopBonusItemText::init() {
    BaseCsb::init();
    auto* text = need<Text>(getCsb(), "Text_01");
    auto* icon = need<Sprite>(getCsb(), "item_login_02_2");
    text->setText("＋" + _item.displayName + _praise);
    icon->setVisible(!_item.isThing());
    if (_item.isThing()) return text->setX(0), true;

    icon->setPicture(ItemUtil::getLoginItemImagePath(_item.item_type));
    // The two stand side by side, their common middle at the origin.
    float iconWidth = icon->boundingBox().width, width = iconWidth + text->size().width;
    icon->setX((iconWidth - width) / 2);
    text->setX(iconWidth / 2);
    return true;
}
