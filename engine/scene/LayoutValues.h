#pragma once
#include "engine/draw/Font.h"
#include "engine/ui/ScrollView.h"
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

namespace engine {

// Parsers for attribute values, which are words separated by spaces. Each consumes one value from the front of `rest`
// and returns whether that succeeded.
bool take(std::string_view& rest, std::string_view& word);
inline bool isBlank(std::string_view rest) { return rest.find_first_not_of(' ') == rest.npos; }
bool take(std::string_view& rest, float& value);
bool take(std::string_view& rest, int& value);
bool take(std::string_view& rest, bool& value);         // yes, no
bool take(std::string_view& rest, std::string& value);  // a word, or nothing
bool take(std::string_view& rest, Vec2& value);
bool take(std::string_view& rest, Size& value);
bool take(std::string_view& rest, Color& value);  // #rrggbb, #rrggbb/opacity
bool take(std::string_view& rest, AlignX& value);
bool take(std::string_view& rest, AlignY& value);
bool take(std::string_view& rest, Axis& value);

template <class T> bool take(std::string_view& rest, std::optional<T>& value) {
    return isBlank(rest) || take(rest, value.emplace());
}

// Parses the whole text as these values, with nothing left over. A lone string takes the text unchanged.
template <class... T> bool takeAll(std::string_view text, std::tuple<T...>& values) {
    return std::apply([&text](auto&... value) { return (take(text, value) && ...); }, values) && isBlank(text);
}
inline bool takeAll(std::string_view text, std::tuple<std::string>& value) {
    std::get<0>(value) = text;
    return true;
}

}  // namespace engine
