#pragma once
#include "DataModel/DAO/Columns.h"

// A folder of the events' resource packs in which the game looks for files.
struct SearchPathEntity {
    TABLE("search_path")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, path)
};
