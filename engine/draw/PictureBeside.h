#pragma once
#include <string>

namespace engine {

// A file, such as a map, may name a picture without its folder. Returns the name with which loadPicture() finds this
// picture: in the folder of `file` if it is there, or else on the search paths.
std::string pictureBeside(const std::string& file, const std::string& picture);

}  // namespace engine
