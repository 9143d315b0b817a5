#pragma once
#include <optional>
#include <string>

// Encrypts a number together with the player's token. So a number that was copied from another player's request is not
// valid.
std::string makeObfuscatedString(long long value, const std::string& token);
// Decrypts it again. Returns nullopt when the text was made with another token, or contains no number.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token);
