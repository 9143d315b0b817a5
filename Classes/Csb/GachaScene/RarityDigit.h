#pragma once
#include <optional>
#include <string>

// How many stars a rarity has, as a full-width digit, which suits Japanese text; nullopt for an invalid rarity.
inline std::optional<std::string> rarityDigit(int rarity) {
    constexpr const char* digits[] = {"１", "２", "３", "４"};
    if (rarity < 0 || rarity >= std::ssize(digits)) return std::nullopt;
    return digits[rarity];
}
