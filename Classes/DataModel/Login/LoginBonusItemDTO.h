#pragma once
#include "DataModel/Login/LoginBonusEntity.h"
#include "DataModel/Shop/BonusItemDTO.h"

// One day of the daily login bonus.
struct LoginBonusItemDTO : LoginBonusEntity {
    BonusItemDTO item;
    int day = 0;  // the number of the day in its series, from 1
    bool isEarned = false;
};
