#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// An animation over the background of a board or story. The board or story names a group_id, and the group's first
// available row is shown.
struct BgEffectEntity : CommonUnlockEntity {
    TABLE("bg_effect")
    COLUMN(int, id)
    COLUMN(int, group_id)
    COLUMN(std::string, csb_name)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return csb_name; }
};
