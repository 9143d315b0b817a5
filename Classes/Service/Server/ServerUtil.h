#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Service/Shop/Goods.h"

namespace ZutaUtils::ServerUtil {

// The server's item number for a room item.
inline int getServerItemId(const MakeOverItemDTO& item) {
    return Goods::of(item.type).number + item.getCommonMakeOverItemEntity().id;
}

// Converts the server's item number into the type and the id of a room item. The id is 0 if the number belongs to no
// room item.
inline std::pair<MakeOverItemType, int> getRoomItem(int itemCode) {
    const Goods* goods = Goods::ofCoinPurchase(itemCode);
    if (!goods || !goods->roomItem) return {};
    return {*goods->roomItem, itemCode - goods->number};
}

}  // namespace ZutaUtils::ServerUtil
