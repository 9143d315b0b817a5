#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// An animation over the background of a board or of a story. These name a group_id: the first row of this group that is
// available now is shown.
struct BgEffectEntity : CommonUnlockEntity {
    TABLE("bg_effect")
    COLUMN(int, id)
    COLUMN(int, group_id)
    COLUMN(std::string, csb_name)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return csb_name; }
};
