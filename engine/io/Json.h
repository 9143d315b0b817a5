#pragma once
#include <picojson.h>
#include <string>

namespace engine {

// Null for invalid text. Use this instead of picojson, which throws on a number too large for a double, and overflows
// the stack on deeply nested objects.
picojson::value parseJson(const std::string& text);

}  // namespace engine
