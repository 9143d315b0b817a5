#pragma once
#include "DataModel/Event/EventMapParamEntity.h"

// A setting of an event's board. The game reads only this newer table, not the older table of EventMapParamEntity.
struct EventMapV2ParamEntity : EventMapParamEntity {
    TABLE("event_map_v2_param")
    COLUMNS_OF(EventMapParamEntity)
};
