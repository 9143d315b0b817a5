#pragma once
#include "DataModel/DAO/Columns.h"

struct TripRewardEntity {
    enum Kind { None = -1, Story = 0, Ticket = 1, Poster = 4, Money = 5 };

    TABLE("trip_reward")
    COLUMN(int, id)
    COLUMN(int, chara_id)
    COLUMN(int, type)  // a value of the enum Kind above
    COLUMN(std::string, text)
    COLUMN(int, level)
    COLUMN(int, reward_value)
};
