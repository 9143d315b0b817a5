#pragma once
#include <optional>
#include <string>

// The number of stars, as a full-width digit for Japanese text.
inline std::optional<std::string> rarityDigit(int rarity) {
    constexpr const char* digits[] = {"１", "２", "３", "４"};
    if (rarity < 0 || rarity >= std::ssize(digits)) return std::nullopt;
    return digits[rarity];
}
