#pragma once
#include "Service/Shop/GiftBoxService.h"
#include <string>

// What a quiz or a fortune slip brings.
struct StoryReward {
    StoryReward() = default;
    explicit StoryReward(const std::string& text);  // "tickets,money,coins"

    void give(tamberlink::GCoinID reason) const;  // coins come as a gift

    int tickets = 0, money = 0, coins = 0;
};
