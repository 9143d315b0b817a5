#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A building on the board that shows an ad. These ads are part of the game, and do not come from an ad network.
struct AdBuildingEntity : CommonUnlockEntity {
    TABLE("ad_building")
    COLUMN(int, id)
    COLUMN(int, tileset_order)  // the number of the site on the board where the building stands
    COLUMN(std::string, csb_name)
    COLUMN(std::string, description)
    COLUMN(std::string, link)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return csb_name; }
};
