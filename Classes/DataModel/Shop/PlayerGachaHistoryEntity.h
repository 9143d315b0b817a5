#pragma once
#include "DataModel/DAO/Columns.h"

// How often the player has drawn from the gacha with this id.
struct PlayerGachaHistoryEntity {
    TABLE("player_gacha_history")
    COLUMN(int, id)
    COLUMN(bool, isNew, "1")
    COLUMN(int, stepGachaCount)  // of a step-up gacha
    COLUMN(int, gacha10Count)
    COLUMN(bool, has_purchased_daily_gacha)
    COLUMN(std::int64_t, daily_drawn_at)
    // How often the player has looked at the gacha while only a few coins were missing for a draw. At every n-th look,
    // a character says how many. -1: the character appears at the next look.
    COLUMN(int, nonpurchasable_status_display_count, "-1")
};
