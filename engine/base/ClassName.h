#pragma once
#include <string>

namespace engine {

// Demangles typeid(...).name().
std::string className(const char* typeName);

}  // namespace engine
