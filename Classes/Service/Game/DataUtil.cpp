#include "Service/Game/DataUtil.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Room/FurnitureService.h"
#include "Service/Room/RoomService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ItemUtil.h"

namespace ZutaUtils {

MakeOverItemDTO DataUtil::getMOItem(MakeOverItemType type, int id) {
    if (type == MakeOverItemType::Bg) return rooms()->getBgInfo(id).value_or(MakeOverItemDTO());
    if (type == MakeOverItemType::Poster) return rooms()->getPosterInfo(id).value_or(MakeOverItemDTO());
    return MakeOverItemDTO(furnishings()->getFurnitureDTO(id).value_or(FurnitureDTO()));
}

MakeOverItemDTO DataUtil::getCurrent(const MakeOverItemDTO& item) {
    return getMOItem(item.type, item.getCommonMakeOverItemEntity().id);
}

bool DataUtil::isAvailable(const MakeOverItemDTO& item) {
    const CommonMakeOverItemEntity& row = item.getCommonMakeOverItemEntity();
    if (row.id == 0 || row.is_invalid) return false;
    switch (item.type) {
    case MakeOverItemType::Furniture: return game()->isUnlockedAppVer(item.furniture);
    case MakeOverItemType::Bg: return game()->isUnlockedAppVer(item.bg);
    case MakeOverItemType::Poster: return game()->isUnlockedAppVer(item.poster);
    }
    return false;
}

// The screens must not mark a prize as an item that the player owns, or cannot buy yet.
MakeOverItemDTO DataUtil::getPrize(MakeOverItemType type, int id) {
    MakeOverItemDTO prize = getMOItem(type, id);
    if (!isAvailable(prize)) return {};  // the item was withdrawn, or needs a newer app
    prize.isPurchased = false;
    prize.isInUse = false;
    prize.isNew = false;
    prize.isUnlocked = true;
    return prize;
}

static ClothesEntity availableClothes(int id) {
    const auto clothes = rowById<ClothesEntity>(id);
    return clothes && game()->isUnlockedAppVer(*clothes) ? *clothes : ClothesEntity();
}

// For the screens that show a reward. The master data (`item`) only has its type and a number. For room items and
// clothes, the number is an id, and this adds the thing itself, with its name and picture. For all others, such as
// money, it is an amount, and this adds a text such as "お金500円".
BonusItemDTO DataUtil::getBonusItem(const CommonItemEntity& item) {
    const Goods& goods = Goods::of(item.item_type);
    if (goods.roomItem) {  // furniture, a wallpaper or a poster
        const CommonItemDTO roomItem{getPrize(*goods.roomItem, /*id=*/item.param)};
        return {roomItem, item, /*displayName=*/roomItem.getCommonMakeOverItemEntity().name};
    }
    if (item.item_type == GoodsCode::clothes) {
        CommonItemDTO clothes;
        clothes.clothes = availableClothes(/*id=*/item.param);
        return {clothes, item, /*displayName=*/clothes.clothes.name};
    }
    const CommonItemDTO none;  // neither a room item nor clothes
    const bool isKnown = !goods.code.empty();
    if (!isKnown) return {none, item};  // without a text: only a newer version of the app has this reward
    const std::string amount = std::to_string(item.param);
    return {none, item, ItemUtil::getItemName(item.item_type) + amount + ItemUtil::getItemUnit(item.item_type)};
}

}  // namespace ZutaUtils
