#pragma once
#include <functional>
#include <optional>

// The screen or occasion that makes a request, for the server's statistics.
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
    Declined,  // nothing was bought: the store sold nothing, or the coins no longer suffice
    Failed,    // the player has seen an error message, but may still get the goods if only the answer was lost
};
// Called exactly once.
using Answered = std::function<void(Outcome)>;

// Called with the player's new counts of coins, when the server has carried out a request.
using OnCoinCounts = std::function<void(int paid, int free)>;
using OnFreeCoinCount = std::function<void(int free)>;
using OnPaidCoinCount = std::function<void(std::optional<int> paid)>;  // nullopt: the server has not told the count
