#pragma once
#include "DataModel/Login/LoginBonusEntity.h"
#include "DataModel/Shop/BonusItemDTO.h"

struct LoginBonusItemDTO : LoginBonusEntity {
    BonusItemDTO item;
    int day = 0;  // in its series, from 1
    bool isEarned = false;
};
