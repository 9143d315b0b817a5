#pragma once
#include "DataModel/DAO/Columns.h"

// The player's medals and the state of the slot machine. The table has one row.
struct PlayerCasinoEntity {
    TABLE("player_casino")
    COLUMN(int, id)
    COLUMN(int, casino_chara_id)
    COLUMN(std::int64_t, medal_count)
    COLUMN(int, slot_state)       // the stage of the present fever; 0: no fever
    COLUMN(int, slot_count_left)  // how many games the player has paid for, but not played
    COLUMN(int, fever_turn_left)  // how many games the present fever still lasts
    COLUMN(bool, has_played_casino)
    COLUMN(int, slot_nope_count_streak)  // how many games in a row the player has not won
    COLUMN(int, slot_count_after_interstital_displayed)
    COLUMN(std::int64_t, next_video_ad_enabled_at)
    COLUMN(int, has_played_slot_today)
    COLUMN(int, slot_extend_count)
    COLUMN(int, casino_ver, "1")  // the CasinoTermEntity for which the row is valid; a new term resets the row
    COLUMN(int, ultra_fever_ticket)
    COLUMN(bool, is_in_ultra_fever)
    COLUMN(bool, is_auto_stop_slot)  // whether the reels stop without a tap
    COLUMN(bool, is_fever_owed)  // whether the player has hit the jackpot: a fever begins when all reels have stopped

    static constexpr db::FirstRow firstRow{"id", "1"};
};
