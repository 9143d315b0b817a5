#pragma once
#include <string>

namespace engine {

// The name for loadPicture() of a picture that another file names, such as a map: if it has no folder, that file's
// folder comes first. They may be on different search paths, as when the map was downloaded, and its pictures came with
// the app.
std::string pictureBeside(const std::string& file, const std::string& picture);

}  // namespace engine
