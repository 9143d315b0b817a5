#pragma once
#include "engine/io/Json.h"
#include <charconv>
#include <string>

// Reads and writes JSON in which all numbers are strings, such as {"dmg":"805"}. The battles are stored in this way.
// Each struct that is stored has one function that passes all its numbers to a Writer or to a Reader. A Writer writes
// the numbers into the JSON, and a Reader reads them from there.
namespace TextNumberJson {

// Returns a member of a JSON object, or a null value if there is none.
inline const picojson::value& member(const picojson::value& json, const char* name) {
    static const picojson::value none;
    return json.is<picojson::object>() ? json.get(name) : none;
}

struct Writer {
    picojson::object& to;

    void operator()(const char* name, auto number) { to[name] = picojson::value(std::to_string(number)); }
};

struct Reader {
    const picojson::value& from;
    bool isComplete = true;  // false as soon as a number is missing or invalid

    void operator()(const char* name, auto& number) {
        const picojson::value& json = member(from, name);
        const std::string text = json.is<std::string>() ? json.get<std::string>() : "";
        const char* end = text.data() + text.size();
        const auto [numberEnd, error] = std::from_chars(text.data(), end, number);
        const bool isNumber = error == std::errc() && numberEnd == end;
        if (!isNumber) isComplete = false;
    }
};

}  // namespace TextNumberJson
