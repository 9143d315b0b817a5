#pragma once
#include "DataModel/Event/EventMapParamEntity.h"

// The game reads only this table, not EventMapParamEntity's older one.
struct EventMapV2ParamEntity : EventMapParamEntity {
    TABLE("event_map_v2_param")
    COLUMNS_OF(EventMapParamEntity)
};
