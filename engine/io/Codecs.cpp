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
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
        for (std::size_t k = 0; k < 4; ++k) text += k <= count ? base64Digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<Bytes> fromBase64(const std::string& text) {
    static const auto values = [] {
        std::array<std::int8_t, 256> table;
        table.fill(-1);
        for (std::int8_t i = 0; i < 64; ++i) table[static_cast<std::uint8_t>(base64Digits[i])] = i;
        return table;
    }();
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;
    std::size_t digits = 0, padding = 0;
    for (char letter : text) {
        if (letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t') continue;
        int value = values[static_cast<std::uint8_t>(letter)];
        if (letter == '=' ? ++padding > 2 : value < 0 || padding > 0) return {};
        group = group << 6 | static_cast<std::uint32_t>(letter == '=' ? 0 : value);
        if (++digits % 4 == 0)
            for (int shift : {16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(group >> shift));
    }
    if (digits % 4 != 0) return {};
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string toPercent(const std::string& text, const std::string& keep) {
    std::string result;
    for (char letter : text) {
        char code[4];
        std::snprintf(code, sizeof code, "%%%02X", static_cast<std::uint8_t>(letter));
        bool isPlain = std::isalnum(static_cast<std::uint8_t>(letter)) || ("-_" + keep).find(letter) != keep.npos;
        result += isPlain ? std::string(1, letter) : code;
    }
    return result;
}

static constexpr char32_t unreadable = 0xFFFD;

char32_t nextLetter(std::string_view text, std::size_t& at) {
    auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<std::uint8_t>(text[i]) : 0u; };
    std::uint32_t first = byte(at++);
    if (first < 0x80) return first;
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first > 0xF4) return unreadable;
    char32_t letter = first & (0x3F >> more);
    for (int i = 0; i < more; ++i, ++at) {
        if ((byte(at) & 0xC0) != 0x80) return unreadable;
        letter = letter << 6 | (byte(at) & 0x3F);
    }
    constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    bool isSurrogate = letter >= 0xD800 && letter < 0xE000;
    return letter < least[more] || letter > 0x10FFFF || isSurrogate ? unreadable : letter;
}

std::u16string toUtf16(const std::string& text) {
    std::u16string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        char32_t letter = nextLetter(text, at);
        if (letter < 0x10000) {
            result += static_cast<char16_t>(letter);
        } else {
            result += static_cast<char16_t>(0xD7C0 + (letter >> 10));
            result += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
        }
    }
    return result;
}

std::string toUtf8(const std::u16string& text) {
    std::string result;
    result.reserve(text.size() * 3);
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t letter = text[i];
        if (letter >= 0xD800 && letter < 0xE000) {
            bool isPair = letter < 0xDC00 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
            letter = isPair ? 0x10000 + ((letter & 0x3FF) << 10) + (text[++i] & 0x3FF) : unreadable;
        }
        int more = letter < 0x80 ? 0 : letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        constexpr std::uint32_t lead[] = {0, 0xC0, 0xE0, 0xF0};
        result += static_cast<char>(lead[more] | letter >> 6 * more);
        while (more-- > 0) result += static_cast<char>(0x80 | (letter >> 6 * more & 0x3F));
    }
    return result;
}

}  // namespace engine
