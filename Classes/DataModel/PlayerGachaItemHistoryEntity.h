#pragma once
#include "DataModel/DAO/Columns.h"

// An item that the player drew.
struct PlayerGachaItemHistoryEntity {
    TABLE("player_gacha_item_history")
    COLUMN(int, id, AutoIncrement)
    COLUMN(int, gacha_id, "5")
    COLUMN(int, gacha_type, "1")  // 0 single, 1 ten at once, 2 a step
    COLUMN(int, item_type)
    COLUMN(int, item_id, "1")
    COLUMN(long, created_at, "1")
    COLUMN(int, step_phase)  // 0 outside step-up gachas
};
