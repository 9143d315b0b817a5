#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A building on the board with an ad of the game's own, not of an ad network.
struct AdBuildingEntity : CommonUnlockEntity {
    TABLE("ad_building")
    COLUMN(int, id)
    COLUMN(int, tileset_order)  // the number of its site on the board
    COLUMN(std::string, csb_name)
    COLUMN(std::string, description)
    COLUMN(std::string, link)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return csb_name; }
};
