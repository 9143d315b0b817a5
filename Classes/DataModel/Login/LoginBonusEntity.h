#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// What a day of a login-bonus series brings. The days are the rows in their order.
struct LoginBonusEntity : CommonItemEntity {
    TABLE("login_bonus")
    COLUMN(int, id)
    COLUMN(int, login_bonus_id)  // the series to which the day belongs
    COLUMN(bool, is_special_item)
    COLUMNS_OF(CommonItemEntity)
};
