#pragma once
#include <string>

namespace engine {

// A class as the code calls it, from typeid(...).name().
std::string className(const char* typeName);

}  // namespace engine
