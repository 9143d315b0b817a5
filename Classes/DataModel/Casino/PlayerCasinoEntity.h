#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct PlayerCasinoEntity {
    TABLE("player_casino")
    COLUMN(int, id)
    COLUMN(int, casino_chara_id)
    COLUMN(std::int64_t, medal_count)
    COLUMN(int, slot_state)       // the stage of the present fever; 0: no fever
    COLUMN(int, slot_count_left)  // games paid for, but not played
    COLUMN(int, fever_turn_left)  // in games
    COLUMN(bool, has_played_casino)
    COLUMN(int, slot_nope_count_streak)  // games in a row without a win
    COLUMN(int, slot_count_after_interstital_displayed)
    COLUMN(std::int64_t, next_video_ad_enabled_at)
    COLUMN(int, has_played_slot_today)
    COLUMN(int, slot_extend_count)
    COLUMN(int, casino_ver, "1")  // the last known CasinoTermEntity; a new one takes away paid games and the fever
    COLUMN(int, ultra_fever_ticket)
    COLUMN(bool, is_in_ultra_fever)
    COLUMN(bool, is_auto_stop_slot)
    COLUMN(bool, is_fever_owed)  // a jackpot was won, and its fever begins when all reels have stopped

    static constexpr db::FirstRow firstRow{"id", "1"};
};
