#pragma once
#include "DataModel/DAO/Columns.h"

// What a character receives at a trip level.
struct TripRewardEntity {
    enum Kind { None = -1, Story = 0, Ticket = 1, Poster = 4, Money = 5 };

    TABLE("trip_reward")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, type)  // what the character receives, as a Kind
    COLUMN(std::string, text)
    COLUMN(int, level)
    COLUMN(int, reward_value)
};
