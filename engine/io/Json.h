#pragma once
#include <picojson.h>
#include <string>

namespace engine {

// Null when the text is no JSON. The one way to read it: the parser itself throws at a number that no double holds.
inline picojson::value parseJson(const std::string& text) {
    try {
        picojson::value json;
        return picojson::parse(json, text).empty() ? json : picojson::value();
    } catch (const std::overflow_error&) { return {}; }
}

}  // namespace engine
