#pragma once
#include "DataModel/DAO/Columns.h"

// How an event's board is drawn. `type`, an EventService::MapParamType, decides what the parameters mean.
struct EventMapParamEntity {
    TABLE("event_map_param")
    COLUMN(int, id)
    COLUMN(int, event_id)
    COLUMN(int, type)
    COLUMN(int, param_1)
    COLUMN(int, param_2)
    COLUMN(std::string, param_3)
};
