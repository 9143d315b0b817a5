#pragma once
#include "DataModel/Event/EventMapParamEntity.h"

// An EventMapParamEntity from the newer table, which is the one that the game reads.
struct EventMapV2ParamEntity : EventMapParamEntity {
    TABLE("event_map_v2_param")
    COLUMNS_OF(EventMapParamEntity)
};
