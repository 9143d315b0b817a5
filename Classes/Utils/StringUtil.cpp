#include "Utils/StringUtil.h"
#include "CryptoWick.h"
#include "Settings.h"
#include "engine/io/Files.h"
#include <charconv>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>

namespace PWUtils::StringUtil {

// Writes 1234567.5 as 1,234,567.5. `fractionLength`: the characters after the whole number, here 2.
static void insertCommas(std::string& number, std::size_t fractionLength) {
    const std::size_t firstDigit = number.starts_with('-') ? 1 : 0;
    std::size_t at = number.size() - fractionLength;
    while (at > firstDigit + 3) {
        at -= 3;
        number.insert(at, ",");
    }
}

std::vector<std::string> split(const std::string& text, const std::string& delimiters) {
    std::vector<std::string> parts;
    std::size_t begin = 0;
    std::size_t end = text.find_first_of(delimiters);
    while (end != std::string::npos) {
        parts.push_back(text.substr(begin, end - begin));
        begin = end + 1;
        end = text.find_first_of(delimiters, begin);
    }
    parts.push_back(text.substr(begin));
    return parts;
}

std::vector<int> split_int(const std::string& text, const std::string& delimiters) {
    std::vector<int> numbers;
    for (const std::string& part : split(text, delimiters)) numbers.push_back(std::atoi(part.c_str()));
    return numbers;
}

std::string join_int(const std::vector<int>& numbers, const std::string& separator) {
    std::string text;
    for (int number : numbers) {
        if (!text.empty()) text += separator;
        text += std::to_string(number);
    }
    return text;
}

// What was inserted is not searched again, since `by` may contain the word.
std::string replaceWord(std::string text, const std::string& word, const std::string& by) {
    if (word.empty()) return text;
    std::size_t at = text.find(word);
    while (at != std::string::npos) {
        text.replace(at, word.size(), by);
        at = text.find(word, at + by.size());
    }
    return text;
}

std::string withLineBreaks(std::string text) {
    text = replaceWord(std::move(text), "\\n", "\n");
    return replaceWord(std::move(text), "¥n", "\n");
}

std::string fill(const std::string& text, const std::vector<std::string>& values) {
    std::string filled;
    std::size_t valuesUsed = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string_view next = std::string_view(text).substr(i, 2);
        const bool isPlaceholder = next == "%d" || next == "%s";
        if (isPlaceholder && valuesUsed < values.size()) {
            filled += values[valuesUsed];
            ++valuesUsed;
            ++i;  // skips the placeholder's letter
        } else {
            filled += text[i];
        }
    }
    return filled;
}

std::string getUrlEncodedText(const std::string& text) {
    std::string encoded;
    for (unsigned char c : text) {
        const bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        const bool isDigit = c >= '0' && c <= '9';
        const bool isAllowedSign = c == '-' || c == '.' || c == '_' || c == '~';
        if (isLetter || isDigit || isAllowedSign)
            encoded += static_cast<char>(c);
        else
            encoded += format("%%%02x", c);
    }
    return encoded;
}

std::string commaFormat(long long number) {
    std::string text = std::to_string(number);
    insertCommas(text, 0);
    return text;
}

std::string commaFormatDouble(double number) {
    constexpr std::size_t fractionLength = 2;  // a point and one digit
    std::string text = format("%.1f", number);
    insertCommas(text, fractionLength);
    return text;
}

std::string kanjiFormat(long long gai, long long kei, long long cho, long long oku, long long man, long long rest) {
    std::string text;
    for (auto [part, unit] : {std::pair{gai, "垓"}, {kei, "京"}, {cho, "兆"}, {oku, "億"}})
        if (part != 0) text += std::to_string(part) + unit;
    if (man != 0 || rest == 0) text += std::to_string(man) + "万";
    return text;
}

std::string format(const char* pattern, ...) {
    std::va_list valuesToMeasure, values;
    va_start(valuesToMeasure, pattern);
    va_copy(values, valuesToMeasure);
    // The first call only returns the length, which is negative if the pattern is wrong.
    const int length = std::vsnprintf(nullptr, 0, pattern, valuesToMeasure);
    std::string text(static_cast<std::size_t>(std::max(length, 0)), '\0');
    std::vsnprintf(text.data(), text.size() + 1, pattern, values);
    va_end(values);
    va_end(valuesToMeasure);
    return text;
}

std::string padded(std::int64_t number, int digits) {
    const std::string text = std::to_string(number);
    const int missingDigits = std::max(digits - static_cast<int>(text.size()), 0);
    return std::string(static_cast<std::size_t>(missingDigits), '0') + text;
}

std::string getFormatElapsedTime(std::int64_t seconds) {
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    const std::string minutes = std::to_string(seconds % hour / minute) + "分";
    const std::string hours = std::to_string(seconds % day / hour) + "時間";
    if (seconds < minute) return "0分";
    if (seconds < hour) return minutes;
    if (seconds < day) return hours + minutes;
    return std::to_string(seconds / day) + "日" + hours + minutes;
}

std::string getStrFromPos(engine::Vec2 position) { return format("%f,%f", position.x, position.y); }
std::string getStrFromIntPos(IntVec2 position) { return format("%d,%d", position.x, position.y); }

engine::Vec2 getPosFromString(const std::string& text) {
    std::vector<std::string> parts = split(text, ",");
    parts.resize(2);
    return {std::strtof(parts[0].c_str(), nullptr), std::strtof(parts[1].c_str(), nullptr)};
}

IntVec2 getIntPosFromString(const std::string& text) {
    std::vector<int> numbers = split_int(text, ",");
    numbers.resize(2);
    return {numbers[0], numbers[1]};
}

engine::Color getColorFromString(const std::string& text) {
    auto readChannel = [&text](std::size_t begin) {
        std::uint8_t channel = 0;
        if (begin >= text.size()) return channel;
        const std::size_t end = std::min(begin + 2, text.size());
        std::from_chars(text.data() + begin, text.data() + end, channel, /*base=*/16);
        return channel;
    };
    return {readChannel(0), readChannel(2), readChannel(4)};
}

std::string getAbridgeText(const std::string& text, int maxLength, bool ellipsis) {
    const std::u16string units = engine::toUtf16(text);
    std::size_t length = static_cast<std::size_t>(std::max(maxLength, 0));
    if (units.size() <= length) return text;
    // Some characters, such as emoji, have two units. The cut must not leave only the first of them.
    const char16_t lastUnit = length > 0 ? units[length - 1] : u'\0';
    const bool splitsCharacter = lastUnit >= 0xD800 && lastUnit < 0xDC00;
    if (splitsCharacter) --length;
    const std::string abridged = engine::toUtf8(units.substr(0, length));
    return ellipsis ? abridged + "…" : abridged;
}

std::string encryptText(const std::string& text) {
    const auto encrypted =
        CryptoWick::encryptAES_256_CBC({text.begin(), text.end()}, settings().apiAesKey, settings().apiAesIv);
    return encrypted ? engine::toBase64(*encrypted) : "";
}

std::string decryptText(const std::string& text) {
    const auto encrypted = engine::fromBase64(text);
    if (!encrypted || encrypted->empty()) return "";
    const auto decrypted = CryptoWick::decryptAES_256_CBC(*encrypted, settings().apiAesKey, settings().apiAesIv);
    return decrypted ? std::string(decrypted->begin(), decrypted->end()) : "";
}

}  // namespace PWUtils::StringUtil
