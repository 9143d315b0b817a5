#pragma once
#include "DataModel/Casino/CasinoExchangeItemEntity.h"
#include "DataModel/Casino/PlayerCasinoExchangeItemEntity.h"
#include "DataModel/Shop/CommonItemDTO.h"

// An item of the casino's medal exchange, and how often the player can still have it.
struct CasinoExchangeItemDTO : CommonItemDTO {
    CasinoExchangeItemEntity exchangeItem;
    PlayerCasinoExchangeItemEntity playerExchangeItem;
    std::string itemName;  // as the exchange shows it
};
