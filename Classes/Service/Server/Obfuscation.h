#pragma once
#include <optional>
#include <string>

// Encrypts the number together with the player's token, so that the server notices if somebody has copied it from
// another player's request.
std::string makeObfuscatedString(long long value, const std::string& token);
// Returns nullopt when the text was made with another token, or contains no number.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token);
