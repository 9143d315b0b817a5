#pragma once
#include <string>

namespace engine {

// The path of a picture that another file names, such as a map: in the folder of that file, or else on the search
// paths.
std::string pictureBeside(const std::string& file, const std::string& picture);

}  // namespace engine
