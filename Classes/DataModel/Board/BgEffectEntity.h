#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// A layout that plays over a background. The boards and stories name the group.
struct BgEffectEntity : CommonUnlockEntity {
    TABLE("bg_effect")
    COLUMN(int, id)
    COLUMN(int, group_id)
    COLUMN(std::string, csb_name)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return csb_name; }
};
