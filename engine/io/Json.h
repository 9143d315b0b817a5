#pragma once
#include <picojson.h>
#include <string>

namespace engine {

// Parses JSON; returns null for invalid text. Always use this: picojson itself throws on a number too large for a
// double.
inline picojson::value parseJson(const std::string& text) {
    try {
        picojson::value json;
        return picojson::parse(json, text).empty() ? json : picojson::value();
    } catch (const std::overflow_error&) { return {}; }
}

}  // namespace engine
