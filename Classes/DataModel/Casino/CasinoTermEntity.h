#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A period in which the casino is open. The row with the id 2 is different: it tells when the medal exchange is open.
struct CasinoTermEntity : CommonUnlockEntity {
    TABLE("casino_term")
    COLUMN(int, id)
    COLUMNS_OF(CommonUnlockEntity)
};
