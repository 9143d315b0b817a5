#pragma once
#include "engine/draw/Font.h"
#include "engine/ui/ScrollView.h"
#include <optional>
#include <string>
#include <string_view>
#include <tuple>

namespace engine {

// How the values of attributes are written: words between blanks. Each function takes from `rest` what its value needs,
// and says whether it was there.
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

// The whole text as these values, with nothing left over. A single text is taken as it stands.
template <class... T> bool takeAll(std::string_view text, std::tuple<T...>& values) {
    return std::apply([&text](auto&... value) { return (take(text, value) && ...); }, values) && isBlank(text);
}
inline bool takeAll(std::string_view text, std::tuple<std::string>& value) {
    std::get<0>(value) = text;
    return true;
}

}  // namespace engine
