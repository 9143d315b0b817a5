#pragma once
#include "DataModel/Game/CommonUnlockEntity.h"

// An animation over the background of a board or of a story. Boards and stories refer to it by its group_id.
struct BgEffectEntity : CommonUnlockEntity {
    TABLE("bg_effect")
    COLUMN(int, id)
    COLUMN(int, group_id)
    COLUMN(std::string, csb_name)
    COLUMNS_OF(CommonUnlockEntity)

    const std::string& file() const { return csb_name; }
};
