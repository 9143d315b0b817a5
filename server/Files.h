#pragma once
#include <optional>
#include <string>

namespace server {

std::optional<std::string> readFile(const std::string& path);
// In one step: others read either the old content or the new. Also creates the file's folder.
void writeFile(const std::string& path, const std::string& content);
// False for a relative path such as "../a". Check the paths in requests with it.
bool staysInside(const std::string& path);
std::string buildFolder();  // of the running program's build; ends in "/"

}  // namespace server
