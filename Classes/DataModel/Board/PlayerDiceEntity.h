#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct PlayerDiceEntity {
    TABLE("player_dice")
    COLUMN(int, id)
    COLUMN(int, gold_dice_count)
    COLUMN(int, silver_dice_count)

    static constexpr db::FirstRow firstRow{"id", "1"};
};
