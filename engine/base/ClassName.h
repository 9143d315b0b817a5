#pragma once
#include <string>

namespace engine {

// The name of a class as it stands in the source, such as "engine::Node". `typeName` is what typeid(...).name()
// returns: the compiler's short form, "N6engine4NodeE".
std::string className(const char* typeName);

}  // namespace engine
