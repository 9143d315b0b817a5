#include "Service/Server/Obfuscation.h"
#include "Utils/StringUtil.h"
#include <charconv>

std::string makeObfuscatedString(long long value, const std::string& token) {
    return PWUtils::StringUtil::encryptText(token + "," + std::to_string(value));
}

// The server sends some numbers encrypted, such as how many coins the player has. The player's token comes first, so
// that a number that was meant for somebody else is not accepted.
std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token) {
    const std::string plain = PWUtils::StringUtil::decryptText(text);  // "TOKEN,NUMBER"
    const std::string prefix = token + ",";
    if (!plain.starts_with(prefix)) return {};
    const char* digits = plain.data() + prefix.size();
    const char* end = plain.data() + plain.size();
    int value = 0;
    const auto [endOfNumber, error] = std::from_chars(digits, end, value);
    const bool isNumber = error == std::errc() && endOfNumber == end;
    if (!isNumber) return {};
    return value;
}
