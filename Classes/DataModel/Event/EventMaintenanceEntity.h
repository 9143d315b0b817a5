#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// When all events are closed.
struct EventMaintenanceEntity : CommonUnlockEntity {
    TABLE("event_maintenance")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
