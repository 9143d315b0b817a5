#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Service/Server/ServerItem.h"

namespace ZutaUtils::ServerUtil {

// The number by which the game's server knows a thing for a room.
inline int getServerItemId(const MakeOverItemDTO& item) {
    constexpr int offsets[] = {ItemCode::Furniture, ItemCode::Bg, ItemCode::Poster};
    return item.getCommonMakeOverItemEntity().id + offsets[static_cast<int>(item.type)];
}

// And the kind and id that such a number stands for.
inline std::pair<MakeOverItemType, int> getThing(int itemCode) {
    constexpr int perKind = ItemCode::Bg - ItemCode::Furniture;
    return {static_cast<MakeOverItemType>((itemCode - ItemCode::Furniture) / perKind), itemCode % perKind};
}

}  // namespace ZutaUtils::ServerUtil
