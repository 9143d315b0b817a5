#pragma once
#include "DataModel/DAO/Columns.h"

// The id by which an ad network knows a place in the game that shows ads.
struct SDKIdsEntity {
    TABLE("sdk_ids")
    COLUMN(int, id)
    COLUMN(std::string, name)  // BANNER, RECTANGLE_SHOP, NATIVE_MAP_GOAL, ...
    COLUMN(std::string, ios_id)
    COLUMN(std::string, android_id)
};
