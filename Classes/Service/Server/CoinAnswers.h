#pragma once
#include <functional>
#include <optional>

// Where in the game a request is made, for the server's statistics.
enum class StageId {
    FirstLaunch = 1,
    Launch,
    Resume,
    Shop,
    DiceRecovery,
    RoomSelect,
    Gacha,
    GachaTenResult,
    SlotRecovery,
    CasinoRecovery,
    DoubleDice,
    BattleLost,
    ShopItem,
};

enum class Outcome {
    Done,
    Declined,  // the store sold nothing, or the coins no longer suffice
    Failed,    // after an error message; the goods may still come, if only the answer was lost
};
// Called exactly once.
using Answered = std::function<void(Outcome)>;

// The player's new counts, when the server has carried out a request.
using OnCoinCounts = std::function<void(int paid, int free)>;
using OnFreeCoinCount = std::function<void(int free)>;
using OnPaidCoinCount = std::function<void(std::optional<int> paid)>;  // nullopt: the server has not told it
