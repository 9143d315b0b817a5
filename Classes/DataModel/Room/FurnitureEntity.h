#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

struct FurnitureEntity : CommonMakeOverItemEntity {
    TABLE("furniture")
    COLUMNS_OF(CommonMakeOverItemEntity)
    COLUMN(std::string, csb_name)
    COLUMN(int, pos_count_f)  // how many seats are in front
    COLUMN(int, pos_count_b)  // how many seats are at the back
    COLUMN(bool, is_alone)    // whether only one visitor, or one group that comes together, can come at a time

    const std::string& file() const { return csb_name; }
};
