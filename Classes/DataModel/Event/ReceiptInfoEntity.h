#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// When players can receive an event's doll tickets, and exchange them for dolls (furniture) and clothes.
struct ReceiptInfoEntity : CommonUnlockEntity {
    TABLE("receipt_info")
    COLUMN(int, id)
    COLUMN(int, is_shown_in_menu)
    COLUMNS_OF(CommonUnlockEntity)

    int eventId() const { return id; }
};

using ExchangePeriod = ReceiptInfoEntity;
