#include "engine/base/Value.h"
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>

namespace engine {

bool Value::asBool() const {
    if (auto* text = std::get_if<std::string>(&_value)) return *text == "true" || asDouble() != 0;
    return asDouble() != 0;
}

int Value::asInt() const {
    const double number = asDouble();
    if (std::isnan(number)) return 0;
    constexpr double min = std::numeric_limits<int>::min(), max = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(number, min, max));
}

double Value::asDouble() const {
    if (auto* text = std::get_if<std::string>(&_value)) return std::strtod(text->c_str(), nullptr);
    if (auto* value = std::get_if<bool>(&_value)) return *value ? 1 : 0;
    if (auto* value = std::get_if<int>(&_value)) return *value;
    if (auto* value = std::get_if<float>(&_value)) return *value;
    if (auto* value = std::get_if<double>(&_value)) return *value;
    return 0;
}

static std::string toText(double number, int significantDigits) {
    char text[32];
    std::snprintf(text, sizeof text, "%.*g", significantDigits, number);
    return text;
}

std::string Value::asText() const {
    constexpr int digitsOfFloat = 7, digitsOfDouble = 15;  // with more, 0.8f would become "0.800000012"
    if (auto* text = std::get_if<std::string>(&_value)) return *text;
    if (auto* value = std::get_if<bool>(&_value)) return *value ? "true" : "false";
    if (auto* value = std::get_if<int>(&_value)) return std::to_string(*value);
    if (auto* value = std::get_if<float>(&_value)) return toText(*value, digitsOfFloat);
    if (auto* value = std::get_if<double>(&_value)) return toText(*value, digitsOfDouble);
    return "";
}

const Value::List& Value::asList() const {
    static const List empty;
    auto* list = std::get_if<List>(&_value);
    return list ? *list : empty;
}

const Value::Map& Value::asMap() const {
    static const Map empty;
    auto* map = std::get_if<Map>(&_value);
    return map ? *map : empty;
}

const Value& Value::operator[](const std::string& key) const {
    static const Value nothing;
    const Map& map = asMap();
    auto entry = map.find(key);
    return entry == map.end() ? nothing : entry->second;
}

}  // namespace engine
