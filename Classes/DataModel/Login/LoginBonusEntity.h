#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// What a day of the series brings. The rows are in the order of the days.
struct LoginBonusEntity : CommonItemEntity {
    TABLE("login_bonus")
    COLUMN(int, id)
    COLUMN(int, login_bonus_id)    // the series of login bonuses to which this day belongs
    COLUMN(bool, is_special_item)  // announced some days before by the party's leader
    COLUMNS_OF(CommonItemEntity)
};
