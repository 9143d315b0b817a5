#pragma once
#include "DataModel/Casino/CasinoExchangeItemEntity.h"
#include "DataModel/Casino/PlayerCasinoExchangeItemEntity.h"
#include "DataModel/Shop/CommonItemDTO.h"

// An offer of the medal exchange, and how many the player can still buy.
struct CasinoExchangeItemDTO : CommonItemDTO {
    CasinoExchangeItemEntity exchangeItem;
    PlayerCasinoExchangeItemEntity playerExchangeItem;
    std::string itemName;
};
