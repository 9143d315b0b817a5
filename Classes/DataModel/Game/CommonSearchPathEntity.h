#pragma once
#include "DataModel/DAO/Columns.h"

// A folder in the downloaded resource packs.
struct CommonSearchPathEntity {
    TABLE("common_search_path")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, path)
};
