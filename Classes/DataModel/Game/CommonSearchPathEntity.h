#pragma once
#include "DataModel/DAO/Columns.h"

// A folder of the downloaded resource packs in which the game looks for files.
struct CommonSearchPathEntity {
    TABLE("common_search_path")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, path)
};
