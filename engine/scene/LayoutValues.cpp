#include "engine/scene/LayoutValues.h"
#include <algorithm>
#include <charconv>

namespace engine {

namespace {

constexpr float largest = 100000;  // nothing on a screen is larger

template <class T> struct Choice {
    std::string_view word;
    T value;
};

template <class T, std::size_t count> bool choose(std::string_view& rest, T& value, const Choice<T> (&choices)[count]) {
    std::string_view word;
    if (!take(rest, word)) return false;
    auto choice = std::find_if(std::begin(choices), std::end(choices), [&](auto& one) { return one.word == word; });
    if (choice == std::end(choices)) return false;
    value = choice->value;
    return true;
}

template <class T> bool number(std::string_view word, T& value, int base = 10) {
    auto end = word.data() + word.size();
    std::from_chars_result result{};
    if constexpr (std::is_floating_point_v<T>)
        result = std::from_chars(word.data(), end, value);
    else
        result = std::from_chars(word.data(), end, value, base);
    return result.ec == std::errc() && result.ptr == end;
}

}  // namespace

bool take(std::string_view& rest, std::string_view& word) {
    rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
    word = rest.substr(0, rest.find(' '));
    rest.remove_prefix(word.size());
    return !word.empty();
}

bool take(std::string_view& rest, float& value) {
    std::string_view word;
    return take(rest, word) && number(word, value) && value >= -largest && value <= largest;
}

bool take(std::string_view& rest, int& value) {
    std::string_view word;
    return take(rest, word) && number(word, value);
}

bool take(std::string_view& rest, bool& value) { return choose(rest, value, {{"yes", true}, {"no", false}}); }

bool take(std::string_view& rest, std::string& value) {
    std::string_view word;
    take(rest, word);
    value = word;
    return true;
}

bool take(std::string_view& rest, Vec2& value) { return take(rest, value.x) && take(rest, value.y); }

bool take(std::string_view& rest, Size& value) {
    return take(rest, value.width) && take(rest, value.height) && value.width >= 0 && value.height >= 0;
}

bool take(std::string_view& rest, Color& value) {
    std::string_view word;
    unsigned rgb = 0, alpha = 255;
    if (!take(rest, word) || word[0] != '#') return false;
    std::size_t slash = std::min(word.find('/'), word.size());
    if (slash != 7 || !number(word.substr(1, 6), rgb, 16)) return false;
    if (slash < word.size() && (!number(word.substr(slash + 1), alpha) || alpha > 255)) return false;
    auto byte = [](unsigned bits) { return static_cast<std::uint8_t>(bits); };
    value = {byte(rgb >> 16), byte(rgb >> 8), byte(rgb), byte(alpha)};
    return true;
}

bool take(std::string_view& rest, AlignX& value) {
    return choose(rest, value, {{"left", AlignX::Left}, {"center", AlignX::Center}, {"right", AlignX::Right}});
}

bool take(std::string_view& rest, AlignY& value) {
    return choose(rest, value, {{"top", AlignY::Top}, {"middle", AlignY::Center}, {"bottom", AlignY::Bottom}});
}

bool take(std::string_view& rest, Axis& value) {
    return choose(rest, value, {{"vertical", Axis::Vertical}, {"horizontal", Axis::Horizontal}});
}

}  // namespace engine
