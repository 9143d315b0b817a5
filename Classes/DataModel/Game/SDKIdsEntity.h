#pragma once
#include "DataModel/DAO/Columns.h"

// An ad network's id for a place in the game.
struct SDKIdsEntity {
    TABLE("sdk_ids")
    COLUMN(int, id)
    COLUMN(std::string, name)  // BANNER, RECTANGLE_SHOP, NATIVE_MAP_GOAL, ...
    COLUMN(std::string, ios_id)
    COLUMN(std::string, android_id)
};
