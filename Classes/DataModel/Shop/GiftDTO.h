#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "DataModel/Shop/PlayerGiftBoxEntity.h"

// A gift as the gift box shows it. It keeps the gift's id; whether it was received, the player's rows tell.
struct GiftDTO : PlayerGiftBoxEntity {
    BonusItemDTO item;

    bool isGCoin() const { return type == "G"; }
};
