#pragma once
#include <string>

namespace engine {

// Returns the path of a picture whose name stands in another file, for example in a map. Looks for the picture in the
// folder of that file first, and then on the search paths.
std::string pictureBeside(const std::string& file, const std::string& picture);

}  // namespace engine
