#pragma once
#include <algorithm>
#include <cstdint>
#include <limits>

// What the player owns of money or medals after a change: never less than nothing, and never more than can be counted.
inline std::int64_t changeBalance(std::int64_t balance, std::int64_t change) {
    constexpr std::int64_t most = std::numeric_limits<std::int64_t>::max();
    balance = std::max<std::int64_t>(balance, 0);
    return change > most - balance ? most : std::max<std::int64_t>(balance + change, 0);
}
