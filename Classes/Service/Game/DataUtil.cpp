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

bool DataUtil::isThere(const MakeOverItemDTO& item) {
    const CommonMakeOverItemEntity& thing = item.getCommonMakeOverItemEntity();
    return thing.id != 0 && !thing.is_invalid && game()->isUnlockedAppVer(item.furniture) &&
           game()->isUnlockedAppVer(item.bg) && game()->isUnlockedAppVer(item.poster);  // two of them are blank
}

MakeOverItemDTO DataUtil::getPrize(MakeOverItemType type, int id) {
    MakeOverItemDTO prize = getMOItem(type, id);
    if (!isThere(prize)) return {};
    prize.isPurchased = prize.isInUse = prize.isNew = false;
    prize.isUnlocked = true;
    return prize;
}

BonusItemDTO DataUtil::getBonusItem(const CommonItemEntity& item) {
    BonusItemDTO bonus;
    static_cast<CommonItemEntity&>(bonus) = item;
    const Goods& goods = Goods::of(item.item_type);
    if (auto thing = goods.thing) {
        static_cast<MakeOverItemDTO&>(bonus) = getPrize(*thing, item.param);
        bonus.displayName = bonus.getCommonMakeOverItemEntity().name;
    } else if (item.item_type == GoodsCode::clothes) {
        auto clothes = rowById<ClothesEntity>(item.param);
        if (clothes && game()->isUnlockedAppVer(*clothes)) bonus.clothes = *clothes;
        bonus.displayName = bonus.clothes.name;
    } else if (!goods.code.empty()) {
        bonus.displayName =
            ItemUtil::getItemName(item.item_type) + std::to_string(item.param) + ItemUtil::getItemUnit(item.item_type);
    }
    return bonus;
}

}  // namespace ZutaUtils
