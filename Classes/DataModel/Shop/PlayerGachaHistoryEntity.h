#pragma once
#include "DataModel/DAO/Columns.h"

// The player's draws from the gacha with this id.
struct PlayerGachaHistoryEntity {
    TABLE("player_gacha_history")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(int, stepGachaCount)
    COLUMN(int, gacha10Count)
    COLUMN(bool, has_purchased_daily_gacha)
    COLUMN(std::int64_t, daily_drawn_at)
    // Counts how often the player has seen the gacha with only a few coins missing for a draw. At every n-th time, a
    // character says how many are missing. -1: she does so at the next time.
    COLUMN(int, nonpurchasable_status_display_count, "-1")
};
