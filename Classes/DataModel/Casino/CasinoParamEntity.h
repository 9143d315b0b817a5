#pragma once
#include "DataModel/DAO/Columns.h"

// The table has one row.
struct CasinoParamEntity {
    TABLE("casino_param")
    COLUMN(int, id)
    COLUMN(std::string, start_story_title)
    COLUMN(std::string, story_list_title)
    COLUMN(float, slot_infeed_update_interval)
    COLUMN(int, slot_count_to_show_ad)
    COLUMN(float, slot_interstitial_prob)
    COLUMN(int, video_reward_interval)
    COLUMN(int, video_reward_ticket)
    COLUMN(int, coin_ticket)
    COLUMN(int, coin_for_ticket)
    COLUMN(std::string, video_start_confirm_text)
    COLUMN(std::string, video_complete_text)
    COLUMN(std::string, coin_ticket_confirm_text)
    COLUMN(float, quiz_ticket_factor)
    COLUMN(float, ultra_fever_factor)
    COLUMN(std::string, ultra_fever_ticket_lack_text)
    COLUMN(int, fever_turn_add_max)
    COLUMN(int, ultra_fever_turn_add_max)
};
