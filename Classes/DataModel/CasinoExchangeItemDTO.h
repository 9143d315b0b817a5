#pragma once
#include "DataModel/CasinoExchangeItemEntity.h"
#include "DataModel/CommonItemDTO.h"
#include "DataModel/PlayerCasinoExchangeItemEntity.h"

// An item of the casino's medal exchange, and how often the player can still have it.
struct CasinoExchangeItemDTO : CommonItemDTO {
    CasinoExchangeItemEntity exchangeItem;
    PlayerCasinoExchangeItemEntity playerExchangeItem;
    std::string itemName;  // as the exchange shows it
};
