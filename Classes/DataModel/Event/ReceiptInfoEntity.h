#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The period in which players can receive and exchange the doll tickets of an event. `id` is the event's.
struct ReceiptInfoEntity : CommonUnlockEntity {
    TABLE("receipt_info")
    COLUMN(int, id)
    COLUMN(int, is_shown_in_menu)
    COLUMNS_OF(CommonUnlockEntity)
};
