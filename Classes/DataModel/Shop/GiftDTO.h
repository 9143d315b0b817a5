#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"
#include <optional>

// A copy: the player may have received the gift since.
struct GiftDTO : PlayerGiftBoxEntity {
    BonusItemDTO item;
    std::optional<std::string> eventImage = {};  // for an event's item, ticket or story

    bool isGCoin() const { return type == GoodsCode::coin; }
};
