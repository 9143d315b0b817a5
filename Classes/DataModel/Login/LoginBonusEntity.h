#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// What the player gets on a day of a series of login bonuses. The order of the rows is that of the days.
struct LoginBonusEntity : CommonItemEntity {
    TABLE("login_bonus")
    COLUMN(int, id)
    COLUMN(int, login_bonus_id)  // the series to which the day belongs
    COLUMN(bool, is_special_item)
    COLUMNS_OF(CommonItemEntity)
};
