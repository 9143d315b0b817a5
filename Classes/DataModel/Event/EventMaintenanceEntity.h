#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The events are closed while its schedule is open.
struct EventMaintenanceEntity : CommonUnlockEntity {
    TABLE("event_maintenance")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
