#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"

struct LoginBonusPhraseEntity : CommonLoginBonusPhraseEntity {
    TABLE("login_bonus_phrase")
    COLUMN(int, id)
    COLUMNS_OF(CommonLoginBonusPhraseEntity)
};
