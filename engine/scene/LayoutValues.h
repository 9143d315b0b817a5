#pragma once
#include "engine/draw/Font.h"
#include "engine/ui/ScrollView.h"
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

namespace engine {

// Attribute values are words separated by spaces.
std::vector<std::string_view> splitWords(std::string_view text);

// Each reads one value from the front of `rest` and removes it there. Returns false when there is no such value.
bool readNext(std::string_view& rest, std::string_view& word);
inline bool isBlank(std::string_view rest) { return rest.find_first_not_of(' ') == rest.npos; }
bool readNext(std::string_view& rest, float& value);
bool readNext(std::string_view& rest, int& value);
bool readNext(std::string_view& rest, bool& value);         // yes, no
bool readNext(std::string_view& rest, std::string& value);  // a word, or nothing
bool readNext(std::string_view& rest, Vec2& value);
bool readNext(std::string_view& rest, Size& value);
bool readNext(std::string_view& rest, Color& value);  // #rrggbb, #rrggbb/opacity
bool readNext(std::string_view& rest, AlignX& value);
bool readNext(std::string_view& rest, AlignY& value);
bool readNext(std::string_view& rest, Axis& value);

template <class T> bool readNext(std::string_view& rest, std::optional<T>& value) {
    return isBlank(rest) || readNext(rest, value.emplace());
}

// Reads the whole text as these values. Returns false when one does not fit, or something is left over. A lone string
// is the text as it stands, with its spaces.
template <class... T> bool readAll(std::string_view text, std::tuple<T...>& values) {
    const bool areRead = std::apply([&text](auto&... value) { return (readNext(text, value) && ...); }, values);
    return areRead && isBlank(text);
}
inline bool readAll(std::string_view text, std::tuple<std::string>& value) {
    std::get<0>(value) = text;
    return true;
}

}  // namespace engine
