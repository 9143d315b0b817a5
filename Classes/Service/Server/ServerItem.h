#pragma once
#include <optional>
#include <vector>

// The server's numbers for what coins can buy. A room has the number `Room` plus its id, and its extension
// `RoomExtension` plus the same id. A gacha has its id, but each step of a step-up gacha has its own: see
// getStepCode(). Goods.cpp has the numbers of other goods.
namespace ItemCode {
enum : int {
    MapTickets = 2,  // the tickets that the casino sells
    DiceRefill = 4,
    FirstGacha = 5,
    RoomExtension = 400'000,
    Room = 500'000,
    BattleRetry = 800'008,
    StepGacha = 10'000'000,  // plus 100,000 for each step, plus the gacha's id
};
constexpr bool isGacha(int code) { return code >= FirstGacha && code < 100'000; }  // furniture begins there
constexpr bool isRoomExtension(int code) { return code >= RoomExtension && code < Room; }
constexpr bool isRoom(int code) { return code >= Room && code < Room + 100'000; }
}  // namespace ItemCode

// What the player buys, draws or sells.
struct ServerItem {
    int code;
    int count = 1;
    std::optional<int> coins = {};  // what the player gets for a sold item
};
using ServerItems = std::vector<ServerItem>;
