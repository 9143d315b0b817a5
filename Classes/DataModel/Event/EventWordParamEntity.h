#pragma once
#include "DataModel/DAO/Columns.h"

// For all events. The table has one row.
struct EventWordParamEntity {
    TABLE("event_word_param")
    COLUMN(int, id)
    COLUMN(std::string, event_special_story_text)
    COLUMN(std::string, event_exchange_ticket_text)
    COLUMN(std::string, round_reward_text)
    COLUMN(std::string, doll_exchange_confirm)
    COLUMN(std::string, earned_item_reward_text)
    COLUMN(std::string, error_caravan_pos)
    COLUMN(std::string, event_maintenance_text)
    COLUMN(std::string, round_reward_text_with_item_name)
    COLUMN(std::string, event_factor_text_prefix)
    COLUMN(std::string, event_factor_text)
};
