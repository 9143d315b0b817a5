#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

// What the player owns of something after a change: never less than nothing, and never more than can be counted.
template <class Count> Count changeBalance(Count balance, std::int64_t change) {
    constexpr std::int64_t most = std::numeric_limits<Count>::max();
    const std::int64_t before = std::max<Count>(balance, 0);
    return static_cast<Count>(change > most - before ? most : std::max<std::int64_t>(before + change, 0));
}
