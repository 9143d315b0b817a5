#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A time in which the casino is open. Row 2 is the exchange's.
struct CasinoTermEntity : CommonUnlockEntity {
    TABLE("casino_term")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
