#pragma once
#include "DataModel/DAO/Columns.h"

// A town. A party that only passes through draws a fortune slip, which brings one of three rewards.
struct DestinationEntity {
    TABLE("destination")
    COLUMN(int, id)
    COLUMN(int, area_id)
    COLUMN(std::string, name)
    COLUMN(std::string, description)
    COLUMN(std::string, image_path)
    COLUMN(float, prob_great)
    COLUMN(std::string, reward_value_great)
    COLUMN(std::string, great_reward_desc)
    COLUMN(float, prob_middle)
    COLUMN(std::string, reward_value_middle)
    COLUMN(std::string, middle_reward_desc)
    COLUMN(float, prob_small)
    COLUMN(std::string, reward_value_small)
    COLUMN(std::string, small_reward_desc)
    COLUMN(int, ticket_count)
    COLUMN(std::string, ios_ver)
    COLUMN(std::string, android_ver)
};
