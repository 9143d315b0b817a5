#pragma once
#include <map>
#include <string>
#include <variant>
#include <vector>

namespace engine {

// A value of any type, for event payloads and the properties of boards. Read as another type, it is converted; where
// that is impossible, the result is 0, false or empty.
class Value {
public:
    using List = std::vector<Value>;
    using Map = std::map<std::string, Value>;

    Value() = default;
    Value(bool value) : _value(value) {}
    Value(int value) : _value(value) {}
    Value(float value) : _value(value) {}
    Value(double value) : _value(value) {}
    Value(const char* value) : _value(std::string(value)) {}
    Value(std::string value) : _value(std::move(value)) {}
    Value(List value) : _value(std::move(value)) {}
    Value(Map value) : _value(std::move(value)) {}

    bool isNull() const { return std::holds_alternative<std::monostate>(_value); }

    bool asBool() const;  // also true for "true" and numbers other than 0
    int asInt() const;
    float asFloat() const { return static_cast<float>(asDouble()); }
    double asDouble() const;  // for a text, the number at its beginning: 12 for "12 km"
    std::string asText() const;
    const List& asList() const;
    const Map& asMap() const;
    // isNull() if there is no such entry.
    const Value& operator[](const std::string& key) const;

    bool operator==(const Value&) const = default;

private:
    std::variant<std::monostate, bool, int, float, double, std::string, List, Map> _value;
};

}  // namespace engine
