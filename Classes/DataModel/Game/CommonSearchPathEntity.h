#pragma once
#include "DataModel/DAO/Columns.h"

// A folder of the downloaded packs in which files are looked for.
struct CommonSearchPathEntity {
    TABLE("common_search_path")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, path)
};
