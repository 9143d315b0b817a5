#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

struct FurnitureEntity : CommonMakeOverItemEntity {
    TABLE("furniture")
    COLUMNS_OF(CommonMakeOverItemEntity)
    COLUMN(std::string, csb_name)
    COLUMN(int, pos_count_f)  // seats in front
    COLUMN(int, pos_count_b)  // seats at the back
    COLUMN(bool, is_alone)    // one visitor at a time, or one group

    const std::string& file() const { return csb_name; }
};
