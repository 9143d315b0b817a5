#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A period in which the casino is open. Row 2 is for its medal exchange.
struct CasinoTermEntity : CommonUnlockEntity {
    TABLE("casino_term")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
