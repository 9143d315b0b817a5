#pragma once
#include <optional>
#include <string>

// Numbers are encrypted together with the player's token, so that another player's cannot be reused.
std::string makeObfuscatedString(long long value, const std::string& token);
// Returns nullopt when the text was made with another token, or holds no number.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token);
