#include "Service/Server/Obfuscation.h"
#include "Utils/StringUtil.h"
#include <charconv>

std::string makeObfuscatedString(long long value, const std::string& token) {
    return PWUtils::StringUtil::encryptText(token + "," + std::to_string(value));
}

std::optional<int> parseObfuscatedString(const std::string& text, const std::string& token) {
    std::string plain = PWUtils::StringUtil::decryptText(text);
    if (!plain.starts_with(token + ",")) return {};
    const char *begin = plain.data() + token.size() + 1, *end = plain.data() + plain.size();
    int value = 0;
    auto [read, error] = std::from_chars(begin, end, value);
    if (error != std::errc() || read != end) return {};
    return value;
}
