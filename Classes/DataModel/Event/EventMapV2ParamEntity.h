#pragma once
#include "DataModel/Event/EventMapParamEntity.h"

// A setting of an event's board, from the newer table. The game only reads this one.
struct EventMapV2ParamEntity : EventMapParamEntity {
    TABLE("event_map_v2_param")
    COLUMNS_OF(EventMapParamEntity)
};
