#pragma once
#include <string>

namespace engine {

// Where a file, such as a map, finds the picture that it names: in its own folder, or else on the search paths.
std::string pictureBeside(const std::string& file, const std::string& picture);

}  // namespace engine
