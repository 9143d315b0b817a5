#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace ZutaUtils::ItemUtil;

static bool hasName(const BonusItemDTO& item) { return *Goods::of(item.item_type).name; }

static std::string getText(const BonusItemDTO& item) {
    const bool hasText = hasName(item) || item.isRoomItemOrClothes();
    if (!hasText) return "";  // a story, or something that belongs to an event
    const bool isClothes = item.item_type == GoodsCode::clothes;
    // The text says how many the player gets. For clothes it names the wearer instead, so getBonusText() then expects
    // the wearer's id in place of the count.
    const int countOrWearer = isClothes ? item.clothes.chara_id : item.param;
    return getBonusText(item.item_type, countOrWearer, item.displayName, /*plus=*/true);
}

bool CSShopBonusItemText::init() {
    BaseCsb::init();
    auto* text = need<Text>(getCsb(), "Text_01");
    auto* icon = need<Sprite>(getCsb(), "item");
    text->setText(getText(_item) + _suffix);
    // Goods that all have the same name, such as tickets, also have a picture in common. Others keep the layout's.
    if (hasName(_item)) icon->setPicture(getLoginItemImagePath(_item.item_type));
    const bool isShownByTextAlone = _item.isRoomItemOrClothes() || _item.item_type == GoodsCode::story;
    icon->setVisible(!isShownByTextAlone);

    // Icon and text stand side by side, and together are centred on this node.
    const float iconWidth = icon->isVisible() ? icon->boundingBox().width : 0;
    icon->setX(-text->size().width / 2);
    text->setX(iconWidth / 2);
    return true;
}
