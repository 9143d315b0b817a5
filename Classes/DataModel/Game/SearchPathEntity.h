#pragma once
#include "DataModel/DAO/Columns.h"

// A folder in the events' resource packs.
struct SearchPathEntity {
    TABLE("search_path")
    COLUMN(int, id)
    COLUMN(int, type)
    COLUMN(std::string, path)
};
