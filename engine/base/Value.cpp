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
    return std::visit(
        []<class T>(const T& value) -> double {
            if constexpr (std::is_arithmetic_v<T>)
                return static_cast<double>(value);
            else if constexpr (std::is_same_v<T, std::string>)
                return std::strtod(value.c_str(), nullptr);
            else
                return 0;
        },
        _value);
}

std::string Value::asText() const {
    auto write = [](double number, int digits) {
        char text[32];
        std::snprintf(text, sizeof text, "%.*g", digits, number);
        return std::string(text);
    };
    if (auto* text = std::get_if<std::string>(&_value)) return *text;
    if (auto* value = std::get_if<bool>(&_value)) return *value ? "true" : "false";
    if (auto* value = std::get_if<int>(&_value)) return std::to_string(*value);
    if (auto* value = std::get_if<float>(&_value)) return write(*value, 7);
    if (auto* value = std::get_if<double>(&_value)) return write(*value, 15);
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
