#include "Csb/ShopScene/CSShopBonusItemText.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;
using namespace ZutaUtils::ItemUtil;

// Whether all goods of this kind have the same name, such as tickets. They also have a picture in common.
static bool hasCommonName(const BonusItemDTO& item) { return *Goods::of(item.item_type).name; }

// Returns a text such as "+お金500円" (500 yen), or "" for a story and for what belongs to an event.
static std::string getText(const BonusItemDTO& item) {
    const bool hasText = hasCommonName(item) || item.isRoomItemOrClothes();
    if (!hasText) return "";
    const bool isClothes = item.item_type == GoodsCode::clothes;
    const int wearerId = item.clothes.chara_id, count = item.param;
    // The text for clothes names the wearer instead of a count.
    return getBonusText(item.item_type, isClothes ? wearerId : count, item.displayName, /*plus=*/true);
}

// Writes the bonus, with its icon on the left. Room items, clothes and stories have no icon.
bool CSShopBonusItemText::init() {
    BaseCsb::init();
    auto* text = need<Text>(getCsb(), "Text_01");
    auto* icon = need<Sprite>(getCsb(), "item");
    text->setText(getText(_item) + _suffix);
    // Otherwise, keeps the layout's icon.
    if (hasCommonName(_item)) icon->setPicture(getLoginItemImagePath(_item.item_type));
    const bool hasIcon = !_item.isRoomItemOrClothes() && _item.item_type != GoodsCode::story;
    icon->setVisible(hasIcon);

    // The icon touches the text, and both together are centred on this node. A position is that of a part's centre.
    const float iconWidth = hasIcon ? icon->boundingBox().width : 0;
    icon->setX(-text->size().width / 2);
    text->setX(iconWidth / 2);
    return true;
}
