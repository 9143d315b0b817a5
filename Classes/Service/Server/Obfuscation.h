#pragma once
#include <optional>
#include <string>

// Numbers travel encrypted together with the player's token, so that none can be taken over from another player.
std::string makeObfuscatedString(long long value, const std::string& token);
// Nothing when it was made with another token, or holds no number.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token);
