#pragma once
#include <optional>
#include <string>

// Encrypts a number together with the player's token. So the server notices if somebody has copied the number from
// another player's request.
std::string makeObfuscatedString(long long value, const std::string& token);
// Decrypts a number from makeObfuscatedString(). Returns nullopt when the text was made with another token, or contains
// no number.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token);
