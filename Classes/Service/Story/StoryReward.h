#pragma once
#include "Service/Shop/GiftBoxService.h"
#include <string>

// The reward of a quiz or a fortune slip.
struct StoryReward {
    StoryReward() = default;
    explicit StoryReward(const std::string& amounts);  // "tickets,money,coins", such as "1,500,0"

    void give(tamberlink::GCoinID reason) const;  // also saves the game; coins go to the gift box

    int tickets = 0, money = 0, coins = 0;
};
