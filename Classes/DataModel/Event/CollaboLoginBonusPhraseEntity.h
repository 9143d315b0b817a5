#pragma once
#include "DataModel/Login/CommonLoginBonusPhraseEntity.h"

// What a character says when handing out a login bonus during a collaboration.
struct CollaboLoginBonusPhraseEntity : CommonLoginBonusPhraseEntity {
    TABLE("collabo_login_bonus_phrase")
    COLUMN(int, id)
    COLUMN(int, collabo_id)
    COLUMNS_OF(CommonLoginBonusPhraseEntity)
};
