#pragma once
#include <optional>
#include <string>

// Encrypts the number with the player's token, so that it cannot be copied from another player's request.
std::string makeObfuscatedString(long long value, const std::string& token);
// nullopt if the text was made with another token, or contains no number.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token);
