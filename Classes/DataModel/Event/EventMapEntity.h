#pragma once
#include "DataModel/DAO/Columns.h"

struct EventMapEntity {
    TABLE("event_map")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, area_id)
    COLUMN(std::string, tmx_file_name)
};
