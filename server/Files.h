#pragma once
#include <optional>
#include <string>

namespace server {

std::optional<std::string> readFile(const std::string& path);
// Replaces the file in one step: other readers get either the old content or the new. Also creates the file's folder.
void writeFile(const std::string& path, const std::string& content);
// False if the path leads out of its folder, such as "../a". Call this for each path in a request.
bool staysInside(const std::string& path);
std::string buildFolder();  // of the running program's build; ends in "/"

}  // namespace server
