#pragma once
#include <optional>
#include <vector>

// The server's numbers for what coins can buy, except goods, whose numbers are in Goods.cpp. The id of a room or gacha
// is added to its number.
namespace ItemCode {
enum : int {
    MapTickets = 2,
    DiceRefill = 4,
    FirstGacha = 5,
    RoomExtension = 400'000,
    Room = 500'000,
    BattleRetry = 800'008,
    StepGacha = 10'000'000,  // plus 100,000 for each step
};
constexpr bool isRoomExtension(int code) { return code >= RoomExtension && code < Room; }
constexpr bool isRoom(int code) { return code >= Room && code < Room + 100'000; }
}  // namespace ItemCode

// An item in a request to the server: something that the player buys, wins in a gacha, or sells.
struct ServerItem {
    int code;  // the server's number for the item
    int count = 1;
    std::optional<int> coins = {};  // how many coins the player gets for a sold item
};
using ServerItems = std::vector<ServerItem>;
