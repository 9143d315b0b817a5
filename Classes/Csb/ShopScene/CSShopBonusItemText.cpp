#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace ZutaUtils::ItemUtil;

// All goods of this kind have the same name and picture, as tickets do.
static bool hasCommonName(const BonusItemDTO& item) { return *Goods::of(item.item_type).name; }

// Such as "+お金500円" (500 yen); "" for a story and for goods that belong to an event.
static std::string getText(const BonusItemDTO& item) {
    const bool hasText = hasCommonName(item) || item.isRoomItemOrClothes();
    return hasText ? getBonusText(item, /*plus=*/true) : "";
}

// Goods that belong to an event have no common name, and keep the icon from the layout file.
static void showIcon(Sprite* icon, const BonusItemDTO& item) {
    const bool hasIcon = !item.isRoomItemOrClothes() && item.item_type != GoodsCode::story;
    icon->setVisible(hasIcon);
    if (hasCommonName(item)) icon->setPicture(getLoginItemImagePath(item.item_type));
}

bool CSShopBonusItemText::init() {
    BaseCsb::init();
    auto* text = need<Text>(getCsb(), "Text_01");
    auto* icon = need<Sprite>(getCsb(), "item");
    text->setText(getText(_item) + _suffix);
    showIcon(icon, _item);

    // Centres the icon and the text, which follows it on the right, on this node.
    const float textWidth = text->size().width;
    const float iconWidth = icon->isVisible() ? icon->boundingBox().width : 0;
    const float leftEdge = -(iconWidth + textWidth) / 2;
    icon->setX(leftEdge + iconWidth / 2);
    text->setX(leftEdge + iconWidth + textWidth / 2);
    return true;
}
