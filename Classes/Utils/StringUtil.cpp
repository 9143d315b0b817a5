#include "Utils/StringUtil.h"
#include "CryptoWick.h"
#include "Settings.h"
#include "engine/io/Files.h"
#include <charconv>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>

namespace PWUtils::StringUtil {

static void groupByThree(std::string& number, std::size_t behind) {
    std::size_t first = number.starts_with('-') ? 1 : 0;
    for (std::size_t i = number.size() - behind; i > first + 3;) number.insert(i -= 3, ",");
}

std::vector<std::string> split(const std::string& text, const std::string& delimiters) {
    std::vector<std::string> pieces;
    std::size_t begin = 0;
    for (std::size_t end; (end = text.find_first_of(delimiters, begin)) != std::string::npos; begin = end + 1)
        pieces.push_back(text.substr(begin, end - begin));
    pieces.push_back(text.substr(begin));
    return pieces;
}

std::vector<int> split_int(const std::string& text, const std::string& delimiters) {
    std::vector<int> numbers;
    for (const std::string& piece : split(text, delimiters)) numbers.push_back(std::atoi(piece.c_str()));
    return numbers;
}

std::string join_int(const std::vector<int>& numbers, const std::string& separator) {
    std::string text;
    for (int number : numbers) text += (text.empty() ? "" : separator) + std::to_string(number);
    return text;
}

std::string replaceWord(std::string text, const std::string& word, const std::string& by) {
    if (word.empty()) return text;
    for (std::size_t at = 0; (at = text.find(word, at)) != std::string::npos; at += by.size())
        text.replace(at, word.size(), by);
    return text;
}

std::string withLineBreaks(std::string text) {
    return replaceWord(replaceWord(std::move(text), "\\n", "\n"), "¥n", "\n");
}

std::string fill(const std::string& text, const std::vector<std::string>& values) {
    std::string filled;
    auto value = values.begin();
    for (std::size_t i = 0; i < text.size(); ++i) {
        bool isPlace = text[i] == '%' && i + 1 < text.size() && (text[i + 1] == 'd' || text[i + 1] == 's');
        if (isPlace && value != values.end()) {
            filled += *value++;
            ++i;
        } else {
            filled += text[i];
        }
    }
    return filled;
}

std::string getUrlEncodedText(const std::string& text) {
    std::string encoded;
    for (unsigned char c : text) {
        bool isPlain = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '-' ||
                       c == '.' || c == '_' || c == '~';
        encoded += isPlain ? std::string(1, static_cast<char>(c)) : format("%%%02x", c);
    }
    return encoded;
}

std::string commaFormat(long long number) {
    std::string text = std::to_string(number);
    groupByThree(text, 0);
    return text;
}

std::string commaFormatDouble(double number) {
    std::string text = format("%.1f", number);
    groupByThree(text, 2);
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
    std::va_list values, again;
    va_start(values, pattern);
    va_copy(again, values);
    std::string text(static_cast<std::size_t>(std::max(std::vsnprintf(nullptr, 0, pattern, values), 0)), '\0');
    std::vsnprintf(text.data(), text.size() + 1, pattern, again);
    va_end(again);
    va_end(values);
    return text;
}

std::string padded(std::int64_t number, int digits) {
    std::string text = std::to_string(number);
    return std::string(static_cast<std::size_t>(std::max(digits - static_cast<int>(text.size()), 0)), '0') + text;
}

std::string getFormatElapsedTime(std::int64_t seconds) {
    const std::string minutes = std::to_string(seconds / 60 % 60) + "分",
                      hours = std::to_string(seconds / 3600 % 24) + "時間";
    if (seconds < 60) return "0分";
    if (seconds < 3600) return minutes;
    if (seconds < 86400) return hours + minutes;
    return std::to_string(seconds / 86400) + "日" + hours + minutes;
}

std::string getStrFromPos(engine::Vec2 position) { return format("%f,%f", position.x, position.y); }
std::string getStrFromIntPos(IntVec2 position) { return format("%d,%d", position.x, position.y); }

engine::Vec2 getPosFromString(const std::string& text) {
    auto pieces = split(text, ",");
    pieces.resize(2);
    return {std::strtof(pieces[0].c_str(), nullptr), std::strtof(pieces[1].c_str(), nullptr)};
}

IntVec2 getIntPosFromString(const std::string& text) {
    auto numbers = split_int(text, ",");
    numbers.resize(2);
    return {numbers[0], numbers[1]};
}

engine::Color getColorFromString(const std::string& text) {
    std::uint8_t channels[3]{};
    for (std::size_t i = 0; i < 3 && i * 2 < text.size(); ++i) {
        const char* pair = text.data() + i * 2;
        std::from_chars(pair, text.data() + std::min(text.size(), i * 2 + 2), channels[i], 16);
    }
    return {channels[0], channels[1], channels[2]};
}

std::string getAbridgeText(const std::string& text, int maxLength, bool ellipsis) {
    std::u16string units = engine::toUtf16(text);
    std::size_t length = static_cast<std::size_t>(std::max(maxLength, 0));
    if (units.size() <= length) return text;
    bool cutsCharacter = length > 0 && units[length - 1] >= 0xD800 && units[length - 1] < 0xDC00;
    return engine::toUtf8(units.substr(0, cutsCharacter ? length - 1 : length)) + (ellipsis ? "…" : "");
}

std::string encryptText(const std::string& text) {
    auto cipher = CryptoWick::encryptAES_256_CBC({text.begin(), text.end()}, settings().apiAesKey, settings().apiAesIv);
    return cipher ? engine::toBase64(*cipher) : "";
}

std::string decryptText(const std::string& text) {
    auto cipher = engine::fromBase64(text);
    if (!cipher || cipher->empty()) return "";
    auto plain = CryptoWick::decryptAES_256_CBC(*cipher, settings().apiAesKey, settings().apiAesIv);
    return plain ? std::string(plain->begin(), plain->end()) : "";
}

}  // namespace PWUtils::StringUtil
