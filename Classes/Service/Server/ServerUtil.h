#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Service/Shop/Goods.h"

namespace ZutaUtils::ServerUtil {

// The number by which the game's server knows a thing for a room.
inline int getServerItemId(const MakeOverItemDTO& item) {
    return Goods::of(item.type).number + item.getCommonMakeOverItemEntity().id;
}

// And the kind and id that such a number stands for.
inline std::pair<MakeOverItemType, int> getThing(int itemCode) {
    const Goods* goods = Goods::ofSale(itemCode);
    if (!goods || !goods->thing) return {};
    return {*goods->thing, itemCode - goods->number};
}

}  // namespace ZutaUtils::ServerUtil
