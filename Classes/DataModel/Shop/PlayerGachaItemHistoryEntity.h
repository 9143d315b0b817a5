#pragma once
#include "DataModel/DAO/Columns.h"

struct PlayerGachaItemHistoryEntity {
    enum GachaType { Single, Ten, Step };

    TABLE("player_gacha_item_history")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, gacha_id, "5")
    COLUMN(int, gacha_type, "1")
    COLUMN(int, item_type)
    COLUMN(int, item_id, "1")
    COLUMN(std::int64_t, created_at, "1")
    COLUMN(int, step_phase)  // 0: no step-up gacha
};
