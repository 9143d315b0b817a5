#include "engine/io/Files.h"
#include "engine/io/Utf8.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <cstdio>

namespace engine {

static constexpr char base64Digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string toBase64(std::span<const std::uint8_t> bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t start = 0; start < bytes.size(); start += 3) {
        // Three bytes make four digits of six bits. At the end there may be only one or two bytes.
        const std::size_t count = std::min<std::size_t>(3, bytes.size() - start);
        std::uint32_t group = 0;
        for (std::size_t i = 0; i < 3; ++i) group = group << 8 | (i < count ? bytes[start + i] : 0);
        for (std::size_t i = 0; i < 4; ++i) text += i <= count ? base64Digits[group >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::optional<Bytes> fromBase64(const std::string& text) {
    static const auto valueOfDigit = [] {
        std::array<std::int8_t, 256> table;
        table.fill(-1);
        for (std::int8_t i = 0; i < 64; ++i) table[static_cast<std::uint8_t>(base64Digits[i])] = i;
        return table;
    }();
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;  // the bits of up to four digits, which make three bytes
    std::size_t digits = 0, padding = 0;
    for (char letter : text) {
        if (letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t') continue;
        const bool isPadding = letter == '=';
        const int value = isPadding ? 0 : valueOfDigit[static_cast<std::uint8_t>(letter)];
        const bool isAfterPadding = !isPadding && padding > 0;
        if (value < 0 || isAfterPadding) return {};
        if (isPadding) ++padding;
        if (padding > 2) return {};
        group = group << 6 | static_cast<std::uint32_t>(value);
        ++digits;
        if (digits % 4 == 0)
            for (int shift : {16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(group >> shift));
    }
    if (digits % 4 != 0) return {};
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string toPercent(const std::string& text, const std::string& keep) {
    const std::string keptPunctuation = "-_" + keep;
    std::string result;
    for (char letter : text) {
        const auto byte = static_cast<std::uint8_t>(letter);
        if (std::isalnum(byte) || keptPunctuation.find(letter) != std::string::npos) {
            result += letter;
        } else {
            char code[4];
            std::snprintf(code, sizeof code, "%%%02X", byte);
            result += code;
        }
    }
    return result;
}

// ---- Unicode ----

static constexpr char32_t replacementCharacter = 0xFFFD;  // stands for what cannot be decoded

// UTF-16 writes a character above U+FFFF as a pair of surrogates, a high and a low one, with ten bits each.
static bool isSurrogate(char32_t code) { return code >= 0xD800 && code < 0xE000; }
static bool isHighSurrogate(char32_t code) { return code >= 0xD800 && code < 0xDC00; }
static bool isLowSurrogate(char32_t code) { return code >= 0xDC00 && code < 0xE000; }

char32_t nextLetter(std::string_view text, std::size_t& at) {
    auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<std::uint8_t>(text[i]) : 0u; };
    const std::uint32_t first = byte(at);
    ++at;
    if (first < 0x80) return first;  // ASCII
    if (first < 0xC2 || first > 0xF4) return replacementCharacter;
    int followingBytes = 1;
    if (first >= 0xE0) followingBytes = 2;
    if (first >= 0xF0) followingBytes = 3;

    char32_t letter = first & (0x3F >> followingBytes);
    for (int i = 0; i < followingBytes; ++i) {
        const bool isFollowingByte = (byte(at) & 0xC0) == 0x80;
        if (!isFollowingByte) return replacementCharacter;
        letter = letter << 6 | (byte(at) & 0x3F);
        ++at;
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};  // by the number of following bytes
    const bool isTooLong = letter < smallest[followingBytes];   // fewer bytes would have done
    return isTooLong || letter > 0x10FFFF || isSurrogate(letter) ? replacementCharacter : letter;
}

std::u16string toUtf16(const std::string& text) {
    std::u16string result;
    result.reserve(text.size());
    std::size_t at = 0;
    while (at < text.size()) {
        const char32_t letter = nextLetter(text, at);
        if (letter < 0x10000) {
            result += static_cast<char16_t>(letter);
        } else {
            result += static_cast<char16_t>(0xD800 + ((letter - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
        }
    }
    return result;
}

static void appendUtf8(std::string& text, char32_t letter) {
    if (letter < 0x80) {
        text += static_cast<char>(letter);
        return;
    }
    int followingBytes = 1;
    if (letter >= 0x800) followingBytes = 2;
    if (letter >= 0x10000) followingBytes = 3;
    constexpr std::uint32_t firstByte[] = {0, 0xC0, 0xE0, 0xF0};  // its upper bits, by the number of following bytes
    text += static_cast<char>(firstByte[followingBytes] | letter >> 6 * followingBytes);
    for (int i = followingBytes - 1; i >= 0; --i) text += static_cast<char>(0x80 | (letter >> 6 * i & 0x3F));
}

std::string toUtf8(const std::u16string& text) {
    std::string result;
    result.reserve(text.size() * 3);
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t code = text[i], next = i + 1 < text.size() ? text[i + 1] : 0;
        if (isHighSurrogate(code) && isLowSurrogate(next)) {
            appendUtf8(result, 0x10000 + ((code & 0x3FF) << 10) + (next & 0x3FF));
            ++i;
        } else {
            appendUtf8(result, isSurrogate(code) ? replacementCharacter : code);
        }
    }
    return result;
}

}  // namespace engine
