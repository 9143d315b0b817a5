#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace ZutaUtils::ItemUtil;

// Returns whether all goods of this kind have the same name and the same picture, as tickets do.
static bool hasCommonName(const BonusItemDTO& item) { return *Goods::of(item.item_type).name; }

// Returns a text such as "+お金500円" (500 yen), or "" for a story and for goods that belong to an event.
static std::string getText(const BonusItemDTO& item) {
    const bool hasText = hasCommonName(item) || item.isRoomItemOrClothes();
    if (!hasText) return "";
    const bool isClothes = item.item_type == GoodsCode::clothes;
    const int wearerId = item.clothes.chara_id, count = item.param;
    // The text for clothes names the wearer instead of a count.
    return getBonusText(item.item_type, isClothes ? wearerId : count, item.displayName, /*plus=*/true);
}

// Writes the bonus, with its icon on the left.
bool CSShopBonusItemText::init() {
    BaseCsb::init();
    auto* text = need<Text>(getCsb(), "Text_01");
    auto* icon = need<Sprite>(getCsb(), "item");
    text->setText(getText(_item) + _suffix);
    // Goods that all look alike, such as tickets, have a picture. All others keep the layout's icon.
    if (hasCommonName(_item)) icon->setPicture(getLoginItemImagePath(_item.item_type));
    const bool hasIcon = !_item.isRoomItemOrClothes() && _item.item_type != GoodsCode::story;
    icon->setVisible(hasIcon);

    // Centres the icon and the text together on this node. The position of each of them is its own middle.
    const float iconWidth = hasIcon ? icon->boundingBox().width : 0;
    icon->setX(-text->size().width / 2);
    text->setX(iconWidth / 2);
    return true;
}
