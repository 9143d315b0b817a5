#pragma once
#include "engine/io/Json.h"
#include <charconv>
#include <string>

// JSON in which all numbers are strings, {"dmg":"805"}, the format in which battles are stored. A struct lists its
// numbers once, in a function that passes them to a Writer or a Reader.
namespace TextNumberJson {

// Null when the member is missing, or when `json` is not an object.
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
    bool isComplete = true;  // every number was there

    void operator()(const char* name, auto& number) {
        const picojson::value& json = member(from, name);
        std::string text = json.is<std::string>() ? json.get<std::string>() : "";
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        if (error != std::errc() || end != text.data() + text.size()) isComplete = false;
    }
};

}  // namespace TextNumberJson
