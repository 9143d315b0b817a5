#pragma once
#include "DataModel/BonusItemDTO.h"
#include "DataModel/LoginBonusEntity.h"

// One day of the daily login bonus.
struct LoginBonusItemDTO : LoginBonusEntity {
    BonusItemDTO item;
    int day = 0;  // from 1
    bool isEarned = false;
};
