#include "engine/io/Files.h"
#include "engine/io/Utf8.h"
#include <algorithm>
#include <array>
#include <cctype>
#include <cstdio>

namespace engine {

static constexpr char base64Digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// For example, the two bytes of "Hi" become "SGk=".
std::string toBase64(std::span<const std::uint8_t> bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t start = 0; start < bytes.size(); start += 3) {
        const std::size_t byteCount = std::min<std::size_t>(3, bytes.size() - start);
        const std::size_t digitCount = byteCount + 1;
        std::uint32_t group = 0;
        for (std::size_t i = 0; i < 3; ++i) {
            const std::uint32_t byte = i < byteCount ? bytes[start + i] : 0u;
            group = group << 8 | byte;
        }
        for (std::size_t i = 0; i < 4; ++i) {
            const std::uint32_t sixBits = group >> (18 - 6 * i) & 63;
            text += i < digitCount ? base64Digits[sixBits] : '=';
        }
    }
    return text;
}

static std::array<std::int8_t, 256> valuesOfBase64Digits() {
    std::array<std::int8_t, 256> values;
    values.fill(-1);
    for (std::int8_t i = 0; i < 64; ++i) values[static_cast<std::uint8_t>(base64Digits[i])] = i;
    return values;
}

std::optional<Bytes> fromBase64(const std::string& text) {
    static const std::array<std::int8_t, 256> valueOfDigit = valuesOfBase64Digits();
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;  // the last four digits are in its lower 24 bits, and make three bytes
    std::size_t digits = 0, padding = 0;
    for (char letter : text) {
        const bool isSpace = letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t';
        if (isSpace) continue;
        const bool isPadding = letter == '=';
        if (isPadding) ++padding;
        const int value = isPadding ? 0 : valueOfDigit[static_cast<std::uint8_t>(letter)];
        if (value < 0) return {};
        if (padding > 0 && !isPadding) return {};
        if (padding > 2) return {};
        group = group << 6 | static_cast<std::uint32_t>(value);
        ++digits;
        if (digits % 4 == 0)
            for (int shift : {16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(group >> shift));
    }
    const bool isCutOff = digits % 4 != 0;
    if (isCutOff) return {};
    bytes.resize(bytes.size() - padding);  // each "=" stands for a byte that the last group lacks
    return bytes;
}

// For URLs and file names: "a b" becomes "a%20b".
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

static constexpr char32_t replacementCharacter = 0xFFFD;

// UTF-16 writes a character above U+FFFF as a high and a low surrogate, with ten bits each.
static bool isSurrogate(char32_t code) { return code >= 0xD800 && code < 0xE000; }
static bool isHighSurrogate(char32_t code) { return code >= 0xD800 && code < 0xDC00; }
static bool isLowSurrogate(char32_t code) { return code >= 0xDC00 && code < 0xE000; }

static int lengthInUtf8(char32_t letter) {
    if (letter < 0x80) return 1;
    if (letter < 0x800) return 2;
    if (letter < 0x10000) return 3;
    return 4;
}

// In UTF-8, a character's first byte tells how many bytes it has. Returns 0 if no character begins with that byte.
static int lengthFromFirstByte(std::uint32_t firstByte) {
    if (firstByte < 0x80) return 1;
    if (firstByte < 0xC2) return 0;  // such a byte continues a character, or is never used
    if (firstByte < 0xE0) return 2;
    if (firstByte < 0xF0) return 3;
    if (firstByte < 0xF5) return 4;
    return 0;
}

// Reads the character at `position`, which has one to four bytes in UTF-8, and moves `position` behind it.
char32_t nextLetter(std::string_view text, std::size_t& position) {
    auto byteAtPosition = [&] { return position < text.size() ? static_cast<std::uint8_t>(text[position]) : 0u; };
    const std::uint32_t firstByte = byteAtPosition();
    ++position;
    const int length = lengthFromFirstByte(firstByte);
    if (length == 0) return replacementCharacter;  // no character begins with this byte
    if (length == 1) return firstByte;

    // For example, 1110xxxx 10xxxxxx 10xxxxxx is a character with three bytes, whose bits are the x. The first byte
    // begins with as many ones as there are bytes, and then a 0: so it has 7 - length of these bits.
    const std::uint32_t bitsInFirstByte = 0x7F >> length;
    char32_t letter = firstByte & bitsInFirstByte;
    for (int i = 1; i < length; ++i) {
        const std::uint32_t byte = byteAtPosition();
        const bool continuesCharacter = (byte & 0b1100'0000) == 0b1000'0000;
        if (!continuesCharacter) return replacementCharacter;  // also at the end, where `byte` is 0
        letter = letter << 6 | (byte & 0b0011'1111);
        ++position;
    }
    const bool isShortestForm = lengthInUtf8(letter) == length;  // UTF-8 forbids longer forms
    const bool isInUnicode = letter <= 0x10FFFF && !isSurrogate(letter);
    return isShortestForm && isInUnicode ? letter : replacementCharacter;
}

std::u16string toUtf16(const std::string& text) {
    std::u16string result;
    result.reserve(text.size());
    std::size_t position = 0;
    while (position < text.size()) {
        const char32_t letter = nextLetter(text, position);
        const bool needsPair = letter >= 0x10000;
        if (needsPair) {
            const char32_t bits = letter - 0x10000;
            result += static_cast<char16_t>(0xD800 + (bits >> 10));
            result += static_cast<char16_t>(0xDC00 + (bits & 0x3FF));
        } else {
            result += static_cast<char16_t>(letter);
        }
    }
    return result;
}

static void appendUtf8(std::string& text, char32_t letter) {
    const int followingBytes = lengthInUtf8(letter) - 1;
    constexpr std::uint32_t firstByte[] = {0, 0xC0, 0xE0, 0xF0};  // its upper bits tell how many bytes follow
    text += static_cast<char>(firstByte[followingBytes] | letter >> 6 * followingBytes);
    for (int i = followingBytes - 1; i >= 0; --i) text += static_cast<char>(0x80 | (letter >> 6 * i & 0x3F));
}

// A surrogate without its other half becomes the replacement character.
std::string toUtf8(const std::u16string& text) {
    std::string result;
    result.reserve(text.size() * 3);
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t code = text[i], next = i + 1 < text.size() ? text[i + 1] : 0;
        const bool isPair = isHighSurrogate(code) && isLowSurrogate(next);
        if (isPair) {
            appendUtf8(result, 0x10000 + ((code & 0x3FF) << 10) + (next & 0x3FF));
            ++i;
        } else {
            appendUtf8(result, isSurrogate(code) ? replacementCharacter : code);
        }
    }
    return result;
}

}  // namespace engine
