#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Shop/CommonItemEntity.h"

// Sold for the casino's medals.
struct CasinoExchangeItemEntity : CommonUnlockEntity, CommonItemEntity {
    TABLE("casino_exchange_item")
    COLUMN(int, id)
    COLUMN(int, display_order)
    COLUMN(std::string, story_title)
    COLUMN(std::string, story_image)
    COLUMN(int, available_count)  // in all, for each player
    COLUMN(int, price)
    COLUMNS_OF(CommonUnlockEntity)
    COLUMNS_OF(CommonItemEntity)

    const std::string& file() const { return story_image; }
};
