#pragma once
#include <optional>
#include <vector>

// How the server numbers what coins buy. Where a kind has many things, the thing's own id comes on top.
namespace ItemCode {
enum : int {
    MapTickets = 2,
    DiceRefill = 4,
    Furniture = 100'000,
    Bg = 200'000,
    Poster = 300'000,
    RoomExtension = 400'000,
    Room = 500'000,
    GoldDice = 800'001,
    SilverDice,
    UltraFeverTicket = 800'004,
    Ticket,
    Money,
    DoubleDice,
    BattleRetry,
    Oden,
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
