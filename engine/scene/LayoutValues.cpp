#include "engine/scene/LayoutValues.h"
#include <algorithm>
#include <charconv>

namespace engine {

namespace {

constexpr float maxNumber = 100000;  // nothing on a screen is larger

template <class T> struct Choice {
    std::string_view word;
    T value;
};

// For a word that stands for a value: in a layout file, "yes" means true.
template <class T> bool readChoice(std::string_view& rest, T& value, std::initializer_list<Choice<T>> choices) {
    std::string_view word;
    if (!readNext(rest, word)) return false;
    auto choice = std::ranges::find(choices, word, &Choice<T>::word);
    if (choice == std::end(choices)) return false;
    value = choice->value;
    return true;
}

// False for a word such as "12px".
template <class T> bool parseNumber(std::string_view word, T& value, int base = 10) {
    auto end = word.data() + word.size();
    std::from_chars_result result{};
    if constexpr (std::is_floating_point_v<T>)
        result = std::from_chars(word.data(), end, value);
    else
        result = std::from_chars(word.data(), end, value, base);
    return result.ec == std::errc() && result.ptr == end;
}

}  // namespace

std::vector<std::string_view> splitWords(std::string_view text) {
    std::vector<std::string_view> words;
    std::string_view word;
    while (readNext(text, word)) words.push_back(word);
    return words;
}

bool readNext(std::string_view& rest, std::string_view& word) {
    rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
    word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(word.size());
    return !word.empty();
}

bool readNext(std::string_view& rest, float& value) {
    std::string_view word;
    return readNext(rest, word) && parseNumber(word, value) && value >= -maxNumber && value <= maxNumber;
}

bool readNext(std::string_view& rest, int& value) {
    std::string_view word;
    return readNext(rest, word) && parseNumber(word, value);
}

bool readNext(std::string_view& rest, bool& value) { return readChoice(rest, value, {{"yes", true}, {"no", false}}); }

bool readNext(std::string_view& rest, std::string& value) {
    std::string_view word;
    readNext(rest, word);
    value = word;
    return true;
}

bool readNext(std::string_view& rest, Vec2& value) { return readNext(rest, value.x) && readNext(rest, value.y); }

bool readNext(std::string_view& rest, Size& value) {
    return readNext(rest, value.width) && readNext(rest, value.height) && value.width >= 0 && value.height >= 0;
}

bool readNext(std::string_view& rest, Color& value) {
    std::string_view word;
    if (!readNext(rest, word)) return false;
    // For example, "#ff8000/128" has the colour "#ff8000" and the opacity 128.
    const std::string_view color = word.substr(0, word.find('/'));
    constexpr std::size_t colorLength = 7;
    constexpr int hexadecimal = 16;
    unsigned rgb = 0, opacity = 255;
    const bool isColor =
        color.size() == colorLength && color[0] == '#' && parseNumber(color.substr(1), rgb, hexadecimal);
    if (!isColor) return false;
    const bool hasOpacity = word.size() > color.size();
    if (hasOpacity && !parseNumber(word.substr(color.size() + 1), opacity)) return false;
    if (opacity > 255) return false;
    auto lowestByte = [](unsigned bits) { return static_cast<std::uint8_t>(bits); };
    value = {lowestByte(rgb >> 16), lowestByte(rgb >> 8), lowestByte(rgb), lowestByte(opacity)};
    return true;
}

bool readNext(std::string_view& rest, AlignX& value) {
    return readChoice(rest, value, {{"left", AlignX::Left}, {"center", AlignX::Center}, {"right", AlignX::Right}});
}

bool readNext(std::string_view& rest, AlignY& value) {
    return readChoice(rest, value, {{"top", AlignY::Top}, {"middle", AlignY::Center}, {"bottom", AlignY::Bottom}});
}

bool readNext(std::string_view& rest, Axis& value) {
    return readChoice(rest, value, {{"vertical", Axis::Vertical}, {"horizontal", Axis::Horizontal}});
}

}  // namespace engine
