#pragma once
#include <picojson.h>
#include <string>

namespace engine {

// Returns null for invalid text. Always use this: picojson itself throws on a number too large for a double, and
// overflows the stack on deeply nested objects.
picojson::value parseJson(const std::string& text);

}  // namespace engine
