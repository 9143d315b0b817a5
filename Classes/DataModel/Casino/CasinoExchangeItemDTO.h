#pragma once
#include "DataModel/Casino/CasinoExchangeItemEntity.h"
#include "DataModel/Casino/PlayerCasinoExchangeItemEntity.h"
#include "DataModel/Shop/CommonItemDTO.h"

struct CasinoExchangeItemDTO : CommonItemDTO {
    CasinoExchangeItemEntity exchangeItem;
    PlayerCasinoExchangeItemEntity playerExchangeItem;
    std::string itemName;
};
