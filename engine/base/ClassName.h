#pragma once
#include <string>

namespace engine {

// Turns a typeid(...).name(), such as "N6engine4NodeE", into "engine::Node".
std::string className(const char* typeName);

}  // namespace engine
