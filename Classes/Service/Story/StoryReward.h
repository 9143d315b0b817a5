#pragma once
#include "Service/Shop/GiftBoxService.h"
#include <string>

// The reward of a quiz or a fortune slip.
struct StoryReward {
    StoryReward() = default;
    explicit StoryReward(const std::string& text);  // "tickets,money,coins"

    void give(tamberlink::GCoinID reason) const;  // coins come as a gift

    int tickets = 0, money = 0, coins = 0;
};
