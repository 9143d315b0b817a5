#pragma once
#include <optional>
#include <vector>

// How the server numbers what coins buy besides goods, which have their numbers in Goods.cpp. A room's or a gacha's id
// comes on top.
namespace ItemCode {
enum : int {
    MapTickets = 2,
    DiceRefill = 4,
    FirstGacha = 5,
    RoomExtension = 400'000,
    Room = 500'000,
    BattleRetry = 800'008,
    StepGacha = 10'000'000,  // and 100,000 for each step
};
}

// A thing as the server's books have it: what a payment yields, or what is sold.
struct ServerItem {
    int code;
    int count = 1;
    std::optional<int> coins = {};  // what a sold one brings
};
using ServerItems = std::vector<ServerItem>;
