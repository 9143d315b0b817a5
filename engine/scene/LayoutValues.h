#pragma once
#include "engine/draw/Font.h"
#include "engine/ui/ScrollView.h"
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

namespace engine {

std::vector<std::string_view> splitWords(std::string_view text);  // at spaces

// These functions take the next value from the front of `rest`, and return false if none is left or it has another
// type.
bool readNext(std::string_view& rest, std::string_view& word);
inline bool isBlank(std::string_view rest) { return rest.find_first_not_of(' ') == rest.npos; }
bool readNext(std::string_view& rest, float& value);
bool readNext(std::string_view& rest, int& value);
bool readNext(std::string_view& rest, bool& value);         // "yes" or "no"
bool readNext(std::string_view& rest, std::string& value);  // one word; "" if there is none
bool readNext(std::string_view& rest, Vec2& value);
bool readNext(std::string_view& rest, Size& value);
bool readNext(std::string_view& rest, Color& value);  // such as "#ff8000", or "#ff8000/128" with an opacity of 128
bool readNext(std::string_view& rest, AlignX& value);
bool readNext(std::string_view& rest, AlignY& value);
bool readNext(std::string_view& rest, Axis& value);

// An optional value may be missing. So, unlike the functions above, this one also returns true if no text is left.
template <class T> bool readNext(std::string_view& rest, std::optional<T>& value) {
    return isBlank(rest) || readNext(rest, value.emplace());
}

// The text must consist of exactly these values.
template <class... T> bool readAll(std::string_view text, std::tuple<T...>& values) {
    const bool areRead = std::apply([&text](auto&... value) { return (readNext(text, value) && ...); }, values);
    return areRead && isBlank(text);
}
// A single string may contain spaces.
inline bool readAll(std::string_view text, std::tuple<std::string>& value) {
    std::get<0>(value) = text;
    return true;
}

}  // namespace engine
