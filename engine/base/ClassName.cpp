#include "engine/base/ClassName.h"
#include <cstdlib>
#include <cxxabi.h>

namespace engine {

std::string className(const char* typeName) {
    char* readable = abi::__cxa_demangle(typeName, nullptr, nullptr, nullptr);
    std::string name = readable ? readable : typeName;
    std::free(readable);
    return name;
}

}  // namespace engine
