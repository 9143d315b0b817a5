#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"

// What a character says when handing out a login bonus.
struct LoginBonusPhraseEntity : CommonLoginBonusPhraseEntity {
    TABLE("login_bonus_phrase")
    COLUMN(int, id)
    COLUMNS_OF(CommonLoginBonusPhraseEntity)
};
