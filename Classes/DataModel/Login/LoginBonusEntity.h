#pragma once
#include "DataModel/Shop/CommonItemEntity.h"

// What the player gets on a day of a series of login bonuses. The order of the rows is that of the days.
struct LoginBonusEntity : CommonItemEntity {
    TABLE("login_bonus")
    COLUMN(int, id)
    COLUMN(int, login_bonus_id)    // the series
    COLUMN(bool, is_special_item)  // whether the party's leader announces the item some days before
    COLUMNS_OF(CommonItemEntity)
};
