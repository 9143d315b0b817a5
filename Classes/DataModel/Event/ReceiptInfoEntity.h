#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// The period in which an event's doll tickets are received and exchanged, by the event's id.
struct ReceiptInfoEntity : CommonUnlockEntity {
    TABLE("receipt_info")
    COLUMN(int, id)
    COLUMN(int, is_shown_in_menu)
    COLUMNS_OF(CommonUnlockEntity)
};
