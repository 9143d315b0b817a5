#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// When the casino is open or, in the row with the id 2, the medal exchange.
struct CasinoTermEntity : CommonUnlockEntity {
    TABLE("casino_term")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
