#pragma once
#include <optional>
#include <string>

// Returns how many stars a rarity has, as a full-width digit, which suits Japanese text. Rarity 0 has one star. Returns
// nullopt for an invalid rarity.
inline std::optional<std::string> rarityDigit(int rarity) {
    constexpr const char* digits[] = {"１", "２", "３", "４"};
    if (rarity < 0 || rarity >= std::ssize(digits)) return std::nullopt;
    return digits[rarity];
}
