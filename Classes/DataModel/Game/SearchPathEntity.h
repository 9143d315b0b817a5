#pragma once
#include "DataModel/DAO/Columns.h"

// A folder of the event packs in which files are looked for.
struct SearchPathEntity {
    TABLE("search_path")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, path)
};
