#pragma once
#include "engine/io/Json.h"
#include <charconv>
#include <optional>
#include <string>

// JSON in which all numbers are texts, such as {"dmg":"805"}, as battles are stored.
namespace TextNumberJson {

inline const picojson::value& member(const picojson::value& json, const char* name) {
    static const picojson::value none;
    return json.is<picojson::object>() ? json.get(name) : none;
}

inline picojson::value toJson(auto number) { return picojson::value(std::to_string(number)); }

template <class Number = int> std::optional<Number> numberIn(const picojson::value& json, const char* name) {
    const picojson::value& text = member(json, name);
    if (!text.is<std::string>()) return std::nullopt;
    const std::string& digits = text.get<std::string>();
    const char* end = digits.data() + digits.size();
    Number number = 0;
    const auto [numberEnd, error] = std::from_chars(digits.data(), end, number);
    const bool isNumber = error == std::errc() && numberEnd == end;
    return isNumber ? std::optional(number) : std::nullopt;
}

}  // namespace TextNumberJson
