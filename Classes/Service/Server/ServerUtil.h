#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Service/Shop/Goods.h"

namespace ZutaUtils::ServerUtil {

inline int getServerItemId(const MakeOverItemDTO& item) {
    return Goods::of(item.type).number + item.getCommonMakeOverItemEntity().id;
}

// id 0: not a room item.
inline std::pair<MakeOverItemType, int> getRoomItem(int itemCode) {
    const Goods* goods = Goods::ofCoinPurchase(itemCode);
    if (!goods || !goods->roomItem) return {};
    return {*goods->roomItem, itemCode - goods->number};
}

}  // namespace ZutaUtils::ServerUtil
