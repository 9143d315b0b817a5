#pragma once
#include "DataModel/DAO/Columns.h"

// How often the player has drawn from the gacha with this id.
struct PlayerGachaHistoryEntity {
    TABLE("player_gacha_history")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(int, stepGachaCount)  // how many steps of a step-up gacha the player has drawn
    COLUMN(int, gacha10Count)    // how many draws of ten the player has made
    COLUMN(bool, has_purchased_daily_gacha)
    COLUMN(std::int64_t, daily_drawn_at)
    // How often the player has seen the gacha while having too few coins for a draw. A character then tells how few
    // coins are missing, but not each time.
    COLUMN(int, nonpurchasable_status_display_count, "-1")
};
