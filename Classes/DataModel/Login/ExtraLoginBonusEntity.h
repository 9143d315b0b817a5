#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"
#include "DataModel/Shop/CommonItemEntity.h"

// Each player gets the bonus once, while its schedule is open.
struct ExtraLoginBonusEntity : CommonUnlockEntity, CommonItemEntity {
    TABLE("extra_login_bonus")
    COLUMN(int, id)
    COLUMN(int, display_order)
    COLUMN(std::string, balloon_text_image)
    COLUMN(std::string, item_desc)
    COLUMNS_OF(CommonUnlockEntity)
    COLUMNS_OF(CommonItemEntity)
};
