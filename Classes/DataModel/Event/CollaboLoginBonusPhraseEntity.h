#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"

struct CollaboLoginBonusPhraseEntity : CommonLoginBonusPhraseEntity {
    TABLE("collabo_login_bonus_phrase")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMNS_OF(CommonLoginBonusPhraseEntity)
};
