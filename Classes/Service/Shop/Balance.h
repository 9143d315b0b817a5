#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

// Call this when the player owns more or less: GameEvent::ownedChanged follows in the next frame, once for all changes.
// changeBalance() does this itself.
void notifyBalanceChanged();

template <class Count> void changeBalance(Count& balance, std::int64_t change) {
    constexpr std::int64_t highest = std::numeric_limits<Count>::max();
    const std::int64_t current = std::max<Count>(balance, 0);
    const bool isTooMuch = change > highest - current;
    balance = static_cast<Count>(isTooMuch ? highest : std::max<std::int64_t>(current + change, 0));
    notifyBalanceChanged();
}

// Holds back GameEvent::ownedChanged: the counts must not change before the screen has told the player of a prize.
class FrozenCounts {
public:
    FrozenCounts();
    ~FrozenCounts();
    FrozenCounts(const FrozenCounts&) = delete;
    FrozenCounts& operator=(const FrozenCounts&) = delete;
};
