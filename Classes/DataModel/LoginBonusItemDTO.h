#pragma once
#include "DataModel/CommonItemDTO.h"
#include "DataModel/LoginBonusEntity.h"

// One day of the daily login bonus.
struct LoginBonusItemDTO : LoginBonusEntity {
    CommonItemDTO item;
    int day = 0;  // from 1
    bool isEarned = false;
    bool isMakeOverItem = false;  // the item is a thing for a room
};
