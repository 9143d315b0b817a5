#pragma once
#include <string>

namespace engine {

// The name of a class as it stands in the source; `typeName` is typeid(...).name(), the compiler's short form of it.
std::string className(const char* typeName);

}  // namespace engine
