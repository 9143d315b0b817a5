#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A period in which the events are closed for maintenance.
struct EventMaintenanceEntity : CommonUnlockEntity {
    TABLE("event_maintenance")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
